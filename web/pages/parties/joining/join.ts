import { payEntryGift as sendEntryGift } from '#core/parties/api.ts'
import { entryGiftNews } from '#core/parties/entry.ts'
import { askToJoin, leaveParty, noteStanding, partyOf } from '#core/parties/own-parties.ts'
import type { Party, PartyRequestStatus } from '#core/records/parties.ts'
import { joining, leaving } from '#ui/parties/under-way.ts'
import { pay } from '#web/gifts/pay.ts'
import { purse } from '#web/gifts/purse.ts'
import { closePartyModal } from '../detail/open.ts'
import { act, isSignedIn } from '../party/act.ts'
import { isSure } from '../party/is-sure.ts'
import { handlePartyGateError } from '../start/gate.ts'
import { state } from '../state.ts'

type PartyId = Party['party_id']

const say = (text: string) => window.ToastUtils?.show(text, 'success')

const outcomes: Partial<Record<PartyRequestStatus, string>> = {
  waitlist: 'Party is full. You are on the waitlist.',
  // Whoever was invited has their answer at once.
  approved: 'You are on the guest list.',
}

/** Asks the host to let somebody in. An invitation is taken up the same way. */
export async function requestToJoinParty(id: PartyId) {
  if (!isSignedIn()) return
  async function send() {
    try {
      const { status, gift_sent } = await askToJoin(id)
      // The gift has left the purse unasked.
      if (gift_sent) void purse.read()
      say(outcomes[status] ?? 'Join request sent! The host will review your request.')
    } catch (error) {
      if (!handlePartyGateError(error, 'join_party', 'join-party')) throw error
    }
  }
  await act(joining, id, send, 'Failed to send request')
}

/** Pays what the host asks of guests, before they can let them in. */
export async function payEntryGift({ party_id: id, required_gift_item: gift }: Party) {
  if (!isSignedIn()) return
  const party = partyOf(id)
  async function send() {
    // Nobody pays another price than they have read.
    if (!(await party.read())) throw party.error.value
    const now = party.value.value
    const news = gift && now && entryGiftNews(gift, now)
    if (!now || news) return window.ToastUtils?.show(news || 'This party is gone.', 'info')
    const payment = await pay({
      name: `entry gift for party ${id}`,
      cents: gift?.price_cents,
      send: () => sendEntryGift(id),
    })
    if (payment.outcome !== 'paid') {
      // The wallet may not tell, but the party does.
      const isTold = payment.outcome === 'unclear' && (await party.read())
      if (!isTold || !party.value.value?.user_entry_gift_paid) throw payment.error
    }
    const status =
      payment.outcome === 'paid' ? payment.reply?.request?.status : party.value.value?.user_request_status
    noteStanding(id, status ?? 'pending', { user_entry_gift_paid: true })
    say('Entry gift sent. The host can now approve your request.')
  }
  await act(joining, id, send, 'Entry gift payment failed')
}

export async function confirmLeaveParty({
  party_id: id,
  party_title = 'this party',
  user_entry_gift_paid,
}: Party) {
  const isMeant = await isSure(
    'Leave Party',
    `Leave "${party_title}"? Your spot may be given to someone on the waitlist.`,
  )
  if (!isMeant) return
  async function send() {
    await leaveParty(id)
    // The entry gift comes back, too.
    if (user_entry_gift_paid) void purse.read()
    say('You left the party')
    if (state.openParty === id) closePartyModal()
  }
  await act(leaving, id, send, 'Could not leave party')
}
