/*
 * Gathers a guest's actions on one party: joining, paying the entry gift, leaving, keeping as a
 * favourite and answering an invitation. Except for joining, which `useJoining` handles, each runs
 * through `act`, which blocks repeats and tells of thrown errors. The inner functions therefore
 * only spell out the good course, and what they say comes after the awaited call has succeeded.
 */
import { payEntryGift as sendEntryGift } from '#core/parties/api.ts'
import { entryGiftNews } from '#core/parties/entry.ts'
import * as deeds from '#ui/parties/under-way.ts'
import { pay } from '../../gifts/pay.ts'
import { purse } from '../../gifts/wallet.ts'
import { useHaptics } from '../../native/haptics.ts'
import { answerInvitation, leaveParty, noteStanding, saveFavorite } from '../own-parties.ts'
import { useSay } from './say.ts'
import { useJoining } from './useJoining.ts'
import type { PartyOnPage } from './useParty.ts'

const UNREAD = "The party can't be read right now, so nothing was sent or paid. Please try again."

/** What somebody can do about a party that isn't theirs. */
export function useGuest({ id, party, read }: PartyOnPage) {
  const { tap, notification } = useHaptics()
  const { say, sayFailed, act } = useSay()
  const { gate, join } = useJoining()

  async function payEntryGift() {
    const gift = party.value?.required_gift_item
    if (!gift) return
    void tap()
    // Nobody pays another price than they have read.
    const news = (await read()) && party.value ? entryGiftNews(gift, party.value) : UNREAD
    // Ends here before any money moves, either because the fresh reading has news about the gift
    // or because the party could not be read.
    if (news) return say(news, 'info')
    const payment = await pay({
      name: `entry gift for party ${id}`,
      cents: gift.price_cents,
      send: () => sendEntryGift(id),
    })
    // The wallet may not tell, but the party does.
    const isPaid =
      payment.outcome === 'paid' ||
      (payment.outcome === 'unclear' && (await read()) && party.value?.user_entry_gift_paid)
    // An unclear outcome counts as paid only if a new reading succeeds and shows
    // `user_entry_gift_paid`. Otherwise the error, if there is one, goes to `sayFailed`.
    if (isPaid) {
      noteStanding(id, 'pending', { user_entry_gift_paid: true })
      void notification('success')
      say('Entry gift sent. The host can now approve your request.', 'success')
    } else if ('error' in payment) sayFailed(payment.error, 'Entry gift payment failed')
  }

  async function leave() {
    // Read before leaving, since the party's record may be different afterwards.
    const hasPaid = party.value?.user_entry_gift_paid
    void notification('warning')
    await leaveParty(id)
    // Not awaited, so a slow or failing wallet doesn't hold up the news that leaving worked.
    if (hasPaid) void purse.value.read()
    void notification('success')
    say('You have left the party', 'success')
  }

  async function toggleFavourite() {
    // Fixed before the request, so the line said at the end matches what was asked for even if the
    // party is read again meanwhile.
    const isWanted = !party.value?.is_favorited
    void tap()
    await saveFavorite(id, isWanted)
    say(isWanted ? 'Added to favorites' : 'Removed from favorites', 'success')
  }

  async function answer(how: 'accept' | 'decline') {
    void tap()
    await answerInvitation(id, how)
    const isYes = how === 'accept'
    void notification(isYes ? 'success' : 'warning')
    say(isYes ? 'Invite accepted!' : 'Invite declined', isYes ? 'success' : 'info')
  }

  return {
    gate,
    join: () =>
      join(id, status =>
        status === 'waitlist' ? 'Party is full - you are on the waitlist' : 'Join request sent!',
      ),
    // Shares the `joining` deed with `join`, so for one party a join request and a payment don't
    // run at the same time.
    payEntryGift: () => act(deeds.joining, id, payEntryGift, 'Entry gift payment failed'),
    leave: () => act(deeds.leaving, id, leave, 'Failed to leave party'),
    toggleFavourite: () => act(deeds.keeping, id, toggleFavourite, 'Failed to update favorite'),
    accept: () => act(deeds.accepting, id, () => answer('accept'), 'Failed to accept invite'),
    decline: () => act(deeds.declining, id, () => answer('decline'), 'Failed to decline invite'),
  }
}
