/*
 * Lets somebody choose a gift from the catalogue and pay for it in a live room. Each opening
 * clears the last result and reloads catalogue and balance; `chosen` and `missing` then follow
 * from those two by themselves. `send` checks the choice, the receiver and the connection, lets
 * `pay` run the socket request, and puts the result into `sent` or a toast. The counter `opening`
 * ties a payment to the opening in which it began. The room must be there before this is called.
 */
import { computed, ref, shallowRef, watch } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import { shortfall } from '#core/gifts/money.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { sendGift } from '#core/live/send-gift.ts'
import type { LiveGiftSent } from '#core/records/live.ts'
import { useToast } from '#ui/useToast.ts'
import { catalog } from '../../gifts/catalog.ts'
import { pay } from '../../gifts/pay.ts'
import { useWallet } from '../../gifts/wallet.ts'
import { useHaptics } from '../../native/haptics.ts'
import { useSocket } from '../../realtime/useSocket.ts'
import { useLiveScreen } from '../useLiveScreen.ts'

/** Every gift in a room carries it. */
const TIP = 10

/** Gives something to the host, or as host to the only guest on the stage. */
export function useGiving(isOpen: () => boolean) {
  const { room, guests } = useLiveScreen()
  const { id, isHost, isLive, session } = room.value!
  const { impact, notification } = useHaptics()
  const { show, showOnce } = useToast()
  const { wallet, loadWallet } = useWallet()

  const isLoading = ref(false)
  const isSending = ref(false)
  const chosenId = ref<number>()
  const items = computed(() => catalog.value.value ?? [])
  // Without a choice, or with an id that the catalogue doesn't hold, the first item counts as
  // chosen. It is undefined only while the catalogue is empty, and then `send` does nothing.
  const chosen = computed(() => items.value.find(item => item.id === chosenId.value) ?? items.value[0])
  const missing = computed(() =>
    // Where the balance is unknown, the server decides.
    wallet.value ? shortfall(chosen.value?.price_cents, wallet.value.balance_cents) : 0,
  )
  /** The gift that has just gone out. */
  const sent = shallowRef<Partial<LiveGiftSent> | null>(null)

  const receiver = computed(() => {
    if (isHost) return guests.single.value
    const { host_profile_secure_id: profile_secure_id, host_nickname: name } = session.value
    return { profile_secure_id, name }
  })

  /** Counts the openings and closings: an answer that comes later is told in passing. */
  let opening = 0
  async function load() {
    isLoading.value = true
    await Promise.all([catalog.read(), loadWallet()])
    isLoading.value = false
  }
  watch(
    isOpen,
    opens => {
      opening++
      if (!opens) return
      sent.value = null
      void load()
    },
    { immediate: true },
  )

  async function send() {
    const item = chosen.value
    const target = isHost ? guests.single.value?.profile_secure_id : undefined
    if (!item || isSending.value || (isHost && !target)) return
    if (!isLive.value || !useSocket().isConnected())
      return showOnce('Gifts need a live connection.', 'warning')
    // Closing counts too: a gift sent during opening 1 finds 2 after a close and 3 after the next
    // opening, so either way its answer becomes a toast and doesn't show up in the new opening.
    const mine = opening
    isSending.value = true
    void impact('medium')
    const payment = await pay<LiveGiftSent>({
      name: `live gift ${item.id} in ${id} for ${target ?? 'the host'}`,
      // Whether the tip comes on top is the service's to say.
      cents: [item.price_cents, item.price_cents + TIP],
      shown: { ids: [item.id], cents: item.price_cents },
      isRepeatable: true,
      // `client_id` comes from `pay` and has to go out with the request. Only a host names a
      // target; for a viewer the field is left out altogether.
      send: client_id =>
        sendGift(useSocket().getSocket()?.socket, {
          session_id: id,
          item_id: item.id,
          tip_coins: TIP,
          client_id,
          ...(target && { target_profile_secure_id: target }),
        }),
    })
    isSending.value = false
    if (payment.outcome === 'left') return
    if (payment.outcome === 'paid') {
      void notification('success')
      // The reply's name and emoji win over the catalogue's, which step in where the reply lacks
      // them or there is no reply.
      const { item_name = item.name, item_emoji = item.emoji, ...reply } = payment.reply ?? {}
      if (mine === opening) sent.value = { item_name, item_emoji, ...reply }
      else show(`${item_emoji} ${item_name} sent!`, 'success')
    } else {
      void notification('error')
      const { message, detail } = Object(payment.error) as Partial<ApiErrorShape>
      showOnce(shortText(message ?? detail, 'Could not send this gift.'), 'error')
    }
  }

  return { items, wallet, isLoading, isSending, chosenId, chosen, missing, sent, receiver, load, send }
}
