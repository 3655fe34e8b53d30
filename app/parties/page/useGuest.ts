import { ref } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import type { Party } from '#core/records/parties.ts'
import { pay } from '../../gifts/pay.ts'
import { purse } from '../../gifts/wallet.ts'
import { useHaptics } from '../../native/haptics.ts'
import { refusedGate, useFeatureGates } from '../../trust/useFeatureGates.ts'
import * as api from './api.ts'
import { useSay } from './say.ts'
import type { PartyOnPage } from './useParty.ts'

const hasAsked = ({ user_request_status: status }: Party) =>
  !!status && ['pending', 'waitlist', 'approved'].includes(status)

/** What somebody can do about a party that isn't theirs. */
export function useGuest({ id, party, load, change, attempt }: PartyOnPage) {
  const { tap, notification } = useHaptics()
  const { say, sayFailed } = useSay()
  const gates = useFeatureGates()
  /** The closed feature that the person is told about. */
  const gate = ref<GatedFeature | null>(null)
  /** Asking to join, or paying for it. */
  const isJoining = ref(false)
  const isLeaving = ref(false)
  const isKeeping = ref(false)
  const answering = ref<'accept' | 'decline' | null>(null)

  async function join() {
    if (isJoining.value || !party.value) return
    if (gates.loaded.value && !gates.canJoinParty.value) {
      gate.value = 'join_party'
      return
    }
    isJoining.value = true
    void tap()
    try {
      const request = await attempt(() => api.askToJoin(id), hasAsked)
      if (request)
        change({
          user_request_status: request.status || 'pending',
          waitlist_position: request.waitlist_position ?? party.value.waitlist_position,
          // It may have been taken with the request, and nobody pays for it again.
          ...(request.gift_sent && { user_entry_gift_paid: true }),
        })
      if (request?.gift_sent) void purse.value.read()
      void notification('success')
      say(
        party.value.user_request_status === 'waitlist'
          ? 'Party is full - you are on the waitlist'
          : 'Join request sent!',
        'success',
      )
      // Who is let in at once may see more of the party.
      if (request?.status === 'approved') void load()
    } catch (error) {
      gate.value = refusedGate(error, 'join_party')
      if (!gate.value) sayFailed(error, 'Failed to send join request')
    }
    isJoining.value = false
  }

  async function payEntryGift() {
    const gift = party.value?.required_gift_item
    if (isJoining.value || !gift) return
    isJoining.value = true
    void tap()
    const payment = await pay({
      name: `entry gift for party ${id}`,
      cents: gift.price_cents,
      send: () => api.payEntryGift(id),
    })
    // The wallet may not tell, but the party does.
    const isPaid =
      payment.outcome === 'paid' ||
      (payment.outcome === 'unclear' && (await load()) && party.value?.user_entry_gift_paid)
    if (isPaid) {
      change({ user_entry_gift_paid: true, user_request_status: 'pending' })
      void notification('success')
      say('Entry gift sent. The host can now approve your request.', 'success')
    } else if ('error' in payment) sayFailed(payment.error, 'Entry gift payment failed')
    isJoining.value = false
  }

  async function leave() {
    if (isLeaving.value) return
    isLeaving.value = true
    const hasPaid = party.value?.user_entry_gift_paid
    void notification('warning')
    try {
      await attempt(
        () => api.leaveParty(id),
        now => !now.is_approved_guest,
      )
      change({
        is_approved_guest: false,
        user_request_status: null,
        // The entry gift comes back, too: whoever asks again pays again.
        user_entry_gift_paid: false,
        // Only guests know them, also when the reading below fails.
        address: null,
        contact_phone: null,
        contact_email: null,
      })
      if (hasPaid) void purse.value.read()
      void notification('success')
      say('You have left the party', 'success')
      // Its exact place on the map goes, too.
      void load()
    } catch (error) {
      sayFailed(error, 'Failed to leave party')
    }
    isLeaving.value = false
  }

  async function toggleFavourite() {
    if (isKeeping.value || !party.value) return
    const is_favorited = !party.value.is_favorited
    isKeeping.value = true
    void tap()
    change({ is_favorited })
    try {
      await attempt(
        () => (is_favorited ? api.addFavourite(id) : api.removeFavourite(id)),
        now => !!now.is_favorited === is_favorited,
      )
      change({ is_favorited })
      say(is_favorited ? 'Added to favorites' : 'Removed from favorites', 'success')
    } catch (error) {
      change({ is_favorited: !is_favorited })
      sayFailed(error, 'Failed to update favorite')
    }
    isKeeping.value = false
  }

  async function answerInvitation(answer: 'accept' | 'decline') {
    if (answering.value) return
    answering.value = answer
    void tap()
    try {
      const reply = await attempt(
        () => api.answerInvitation(id, answer),
        now => now.user_request_status !== 'invited',
      )
      if (reply && !reply.success) say(shortText(reply.detail, 'Failed'), 'error')
      else {
        const isYes = answer === 'accept'
        void notification(isYes ? 'success' : 'warning')
        say(isYes ? 'Invite accepted!' : 'Invite declined', isYes ? 'success' : 'info')
        await load()
      }
    } catch (error) {
      sayFailed(error, `Failed to ${answer} invite`, (_, line) => line)
    }
    answering.value = null
  }

  return {
    gate,
    isJoining,
    isLeaving,
    isKeeping,
    answering,
    join,
    payEntryGift,
    leave,
    toggleFavourite,
    answerInvitation,
  }
}
export type Guest = ReturnType<typeof useGuest>
