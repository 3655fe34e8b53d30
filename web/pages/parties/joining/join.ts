import { failureText } from '#core/errors/unclear.ts'
import { relationTo, requestStatusOf } from '#core/parties/relation.ts'
import type { Party, PartyRequestStatus } from '#core/records/parties.ts'
import { pay } from '#web/gifts/pay.ts'
import { storedToken } from '#web/session/tokens.ts'
import { closePartyModal } from '../detail/open.ts'
import { loadMyParties } from '../hosting/own-parties.ts'
import { attempt, once, reloadParty } from '../party/attempt.ts'
import { isSure } from '../party/is-sure.ts'
import { changeParty } from '../party/records.ts'
import { handlePartyGateError } from '../start/gate.ts'
import { state } from '../state.ts'
import { askToJoin, leave, sendEntryGift } from './api.ts'

const say = (text: string) => window.ToastUtils?.show(text, 'success')

const outcomes: Partial<Record<PartyRequestStatus, string>> = {
  waitlist: 'Party is full. You are on the waitlist.',
  approved: 'You are on the guest list.',
}

/** Asks the host to let somebody in. An invitation is taken up the same way. */
export async function requestToJoinParty({ party_id: id }: Pick<Party, 'party_id'>) {
  if (!storedToken()) return window.NavigationUtils?.redirectToLogin()
  const hasAsked = (party: Party) =>
    ['pending', 'waitlist', 'approved'].includes(requestStatusOf(party) ?? 'declined')
  async function send() {
    try {
      const reply = await attempt(id, () => askToJoin(id), hasAsked)
      const { status = 'pending', gift_sent } = reply?.request ?? {}
      if (reply)
        changeParty(id, {
          join_request_status: status,
          user_request_status: status,
          ...(gift_sent === true && { user_entry_gift_paid: true }),
        })
    } catch (error) {
      if (!handlePartyGateError(error, 'join_party', 'join-party')) throw error
    }
  }
  await once('join', id, send, 'Failed to send request')
}
