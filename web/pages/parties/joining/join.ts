import { requestStatusOf } from '#core/parties/relation.ts'
import type { Party, PartyRequestStatus } from '#core/records/parties.ts'
import { pay } from '#web/gifts/pay.ts'
import { purse } from '#web/gifts/purse.ts'
import { storedToken } from '#web/session/tokens.ts'
import { closePartyModal } from '../detail/open.ts'
import { loadMyParties } from '../hosting/own-parties.ts'
import { attempt, once, reloadParty } from '../party/attempt.ts'
import { isSure } from '../party/is-sure.ts'
import { changeParty } from '../party/records.ts'
import { handlePartyGateError } from '../start/gate.ts'
import { state } from '../state.ts'
import { askToJoin, type JoinAnswer, leave, sendEntryGift } from './api.ts'

type PartyId = Party['party_id']

const say = (text: string) => window.ToastUtils?.show(text, 'success')
const toSignIn = () => window.NavigationUtils?.redirectToLogin()

const outcomes: Partial<Record<PartyRequestStatus, string>> = {
  waitlist: 'Party is full. You are on the waitlist.',
  // Whoever was invited has their answer at once.
  approved: 'You are on the guest list.',
}

/** What the party itself tells of a request whose answer got lost. */
function answerIn(party: Party): JoinAnswer | undefined {
  const status = requestStatusOf(party)
  if (!status || status === 'declined' || status === 'invited') return
  return { request: { status, gift_sent: party.user_entry_gift_paid === true } }
}

/** Writes how a request stands, and reads what a guest may see that others may not. */
function follow(id: PartyId, status: PartyRequestStatus, isPaid?: boolean) {
  changeParty(id, {
    join_request_status: status,
    user_request_status: status,
    ...(isPaid && { user_entry_gift_paid: true }),
  })
  if (status === 'approved') void reloadParty(id).catch(() => {})
}

/** Asks the host to let somebody in. An invitation is taken up the same way. */
export async function requestToJoinParty(id: PartyId) {
  if (!storedToken()) return toSignIn()
  async function send() {
    try {
      const reply = await attempt(id, () => askToJoin(id), answerIn)
      const { status = 'pending', gift_sent } = reply?.request ?? {}
      follow(id, status, gift_sent === true)
      // The gift has left the purse unasked.
      if (gift_sent) void purse.read()
      say(outcomes[status] ?? 'Join request sent! The host will review your request.')
    } catch (error) {
      if (!handlePartyGateError(error, 'join_party', 'join-party')) throw error
    }
  }
  const isRefused = (error: unknown) => !!Object(error).status
  await once('join', id, send, error =>
    isRefused(error) ? 'Failed to send request' : 'Error sending request',
  )
}

/** Pays what the host asks of guests, before they can let them in. */
export async function payEntryGift({ party_id: id, required_gift_item: gift }: Party) {
  if (!storedToken()) return toSignIn()
  async function send() {
    const payment = await pay({
      name: `entry gift for party ${id}`,
      cents: gift?.price_cents,
      send: () => sendEntryGift(id),
    })
    // The wallet may not tell, but the party does.
    const party = payment.outcome === 'unclear' ? await reloadParty(id).catch(() => undefined) : undefined
    if (payment.outcome !== 'paid' && !party?.user_entry_gift_paid) throw payment.error
    const reply = payment.outcome === 'paid' ? payment.reply : party && answerIn(party)
    follow(id, reply?.request?.status ?? 'pending', true)
    say('Entry gift sent. The host can now approve your request.')
  }
  await once('join', id, send, 'Entry gift payment failed')
}

export async function confirmLeaveParty(party: Party) {
  const { party_id: id, party_title = 'this party', user_entry_gift_paid } = party
  const isMeant = await isSure(
    'Leave Party',
    `Leave "${party_title}"? Your spot may be given to someone on the waitlist.`,
  )
  if (!isMeant) return
  async function send() {
    await attempt(
      id,
      () => leave(id),
      party => !requestStatusOf(party),
    )
    // The entry gift comes back, too: whoever asks again pays again.
    if (user_entry_gift_paid) void purse.read()
    changeParty(id, {
      is_approved_guest: false,
      join_request_status: null,
      user_request_status: null,
      user_entry_gift_paid: false,
      user_checked_in: false,
    })
    say('You left the party')
    if (state.selectedParty?.party_id === id) closePartyModal()
    // What only guests may see goes.
    void reloadParty(id).catch(() => {})
    void loadMyParties()
  }
  await once('leave', id, send, 'Could not leave party')
}
