/*
 * Keeps which party's join requests are on show and under which filter, and derives the list and
 * its counts from what `requestsTo` holds for that party. Opening sets the party before reading,
 * so the derived values follow once the list is there. Answers run through `answering` under the
 * request's id.
 */
import { computed, reactive } from 'vue'
import { answerRequest, requestsTo } from '#core/parties/own-parties.ts'
import type { Party, PartyJoinRequest, PartyRequestStatus } from '#core/records/parties.ts'
import { underWay } from '#ui/under-way.ts'
import { isSignedIn, sayFailed } from '../party/act.ts'

type RequestId = PartyJoinRequest['request_id']
type RequestsFilter = 'all' | 'pending' | 'approved' | 'declined'

/**
 * A function, so that each reset gets fresh values: one shared object would be changed through
 * `reactive` and could not restore the start.
 */
const initial = () => ({
  /** Whose requests are shown. */
  requestsModalParty: null as Party | null,
  requestsFilter: 'all' as RequestsFilter,
})
export const requests = reactive(initial())
/** Requests whose answer is on its way. */
export const answering = underWay<RequestId>()

/** Nothing before the list was read. */
export const partyRequests = computed(() => {
  const { requestsModalParty: party } = requests
  return party ? requestsTo(party.party_id).value.value : undefined
})
export const filteredRequests = computed(
  () =>
    partyRequests.value?.filter(
      ({ status }) => requests.requestsFilter === 'all' || status === requests.requestsFilter,
    ) ?? [],
)
/**
 * Counted over the whole list, whatever the filter. Other statuses, such as waitlist, show up in
 * `all` alone.
 */
export const requestsCounts = computed(() => {
  const all = partyRequests.value ?? []
  const count = (wanted: PartyRequestStatus) => all.filter(({ status }) => status === wanted).length
  return {
    all: all.length,
    pending: count('pending'),
    approved: count('approved'),
    declined: count('declined'),
  }
})

export const closeRequestsModal = () => Object.assign(requests, initial())

export async function viewPartyRequests(party: Party) {
  if (!isSignedIn()) return
  Object.assign(requests, initial(), { requestsModalParty: party })
  if (await requestsTo(party.party_id).read()) return
  // The modal may have been closed or moved to another party during the reading. Then the failure
  // is not told, and what is open now stays open.
  if (requests.requestsModalParty?.party_id !== party.party_id) return
  window.ToastUtils?.show('Error loading party requests', 'error')
  closeRequestsModal()
}

async function answerTo(id: RequestId, answer: 'approve' | 'decline') {
  // Held from here on, so the answer goes to this party even if the modal closes meanwhile.
  const { requestsModalParty: party } = requests
  if (!party || !isSignedIn()) return
  async function send() {
    try {
      await answerRequest(party!.party_id, id, answer)
      if (answer === 'approve') window.ToastUtils?.show('Request approved!', 'success')
      else window.ToastUtils?.show('Request declined', 'info')
    } catch (error) {
      sayFailed(error, `Failed to ${answer} request`)
    }
  }
  await answering.run(id, send)
}
export const approveRequest = (id: RequestId) => answerTo(id, 'approve')
export const declineRequest = (id: RequestId) => answerTo(id, 'decline')
