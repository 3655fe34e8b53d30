/*
 * Runs the gift panel of a room. Opening it reads the purse and the catalog; sending goes through
 * pay, which calls back to emit the gift over the room's connection. Success closes the panel, any
 * other outcome leaves it open with a message.
 */
import { computed, readonly, ref, shallowReactive } from 'vue'
import { failureText } from '#core/errors/unclear.ts'
import { sendGift } from '#core/live/send-gift.ts'
import type { GiftCatalogItem } from '#core/records/gifts.ts'
import type { LiveGiftSent } from '#core/records/live.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { catalog } from '#web/gifts/catalog.ts'
import { pay } from '#web/gifts/pay.ts'
import { purse } from '#web/gifts/purse.ts'
import type { Room } from '../room/useRoom.ts'

/** Every gift in a room carries it. */
const TIP_COINS = 10

/** Gifts to the host. */
export function useGiving(room: Room) {
  const isLeft = useIsLeft()
  const { show, showOnce } = useToast()
  const isOpen = ref(false)
  const items = computed(() => catalog.value.value ?? [])
  const state = shallowReactive({ sendingId: undefined as number | undefined })
  function toggle() {
    isOpen.value = !isOpen.value
    if (!isOpen.value) return
    void purse.read()
    void catalog.read()
  }

  async function sendSessionGift({ id, name, emoji, price_cents }: GiftCatalogItem) {
    // One gift at a time for the whole panel. The id is set before the first await, so a second
    // quick tap already finds it.
    if (state.sendingId !== undefined) return
    if (!room.connection()) return showOnce('Gifts need a live connection.', 'warning')
    state.sendingId = id
    // A gift of 1200 cents may cost 1200 or, with the tip, 1210; the person is shown 1200.
    const payment = await pay<LiveGiftSent>({
      name: `live gift ${id} in ${room.id}`,
      // Whether the tip comes on top is the service's to say.
      cents: [price_cents, price_cents + TIP_COINS],
      shown: { ids: [id], cents: price_cents },
      isRepeatable: true,
      // The connection is asked for anew when this runs, since the room may have another one by
      // then than at the check above.
      send: client_id =>
        sendGift(room.connection(), { session_id: room.id, item_id: id, tip_coins: TIP_COINS, client_id }),
    })
    state.sendingId = undefined
    if (payment.outcome === 'paid') {
      isOpen.value = false
      if (isLeft()) show(`${emoji} ${name} sent!`, 'success')
    } else if (payment.outcome === 'short of money')
      show('Not enough coins for this gift — top up your wallet to send it.', 'error')
    else show(failureText(payment.error, 'Could not send this gift.'), 'error')
  }

  return { isOpen: readonly(isOpen), items, state, toggle, sendSessionGift }
}
export type Giving = ReturnType<typeof useGiving>
