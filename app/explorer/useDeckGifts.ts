/*
 * Opens a gift sheet for a person of the deck and counts the gift once it is sent. Opening sets
 * the target and shows the sheet before catalog and wallet are loaded; sending reads that target
 * again, so it does nothing until a sheet was opened.
 */
import { ref } from 'vue'
import { atSessionEnd } from '#core/page/session-end.ts'
import type { DiscoveryUserCard } from '#core/records/discovery.ts'
import { useGifts } from '../gifts/useGifts.ts'
import { useHaptics } from '../native/haptics.ts'
import { shallowPersonal } from '../session/personal.ts'
import { useExplorerDeck } from './useExplorerDeck.ts'

const haptics = useHaptics()
const gifts = useGifts()
const { deck, profileSheetUser } = useExplorerDeck()

const giftTarget = shallowPersonal<DiscoveryUserCard | null>(() => null)
const giftLoading = ref(false)
atSessionEnd(() => {
  gifts.showGiftSheet.value = false
})

/**
 * Numbers the openings: if a second begins while the first still loads, the first finds 1 against
 * 2 and leaves `giftLoading` to the second.
 */
let opening = 0
async function openGiftSheet(user: DiscoveryUserCard) {
  void haptics.tap()
  const now = ++opening
  giftTarget.value = user
  gifts.selectedItem.value = null
  const { profile_secure_id = '', nickname, nick_name = '' } = user
  gifts.chooseFor({ profile_secure_id, nick_name: nickname || nick_name })
  giftLoading.value = true
  gifts.showGiftSheet.value = true
  await Promise.all([gifts.loadCatalog(), gifts.loadWallet()])
  if (now === opening) giftLoading.value = false
}

async function sendDeckGift() {
  // Kept from before the wait, as another opening may change `giftTarget` meanwhile.
  const target = giftTarget.value
  if (!target?.profile_secure_id) return
  const result = await gifts.sendGift()
  if (!result || 'reason' in result) return
  // The deck may have moved on or started over: the flower goes to whoever got it.
  const copies = new Set([...deck.queue, profileSheetUser.value])
  // The set holds a card once even if it is both queued and open in the sheet, so one gift adds
  // one; a missing count becomes 1.
  for (const card of copies)
    if (card?.profile_secure_id === target.profile_secure_id)
      card.gifts_received_count = (card.gifts_received_count ?? 0) + 1
}

/** Gifts to people of the deck. */
export const useDeckGifts = () => ({ ...gifts, giftTarget, giftLoading, openGiftSheet, sendDeckGift })
