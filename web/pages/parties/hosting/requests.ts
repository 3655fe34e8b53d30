import { computed, reactive } from 'vue'
import { isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { Party, PartyJoinRequest, PartyRequestStatus } from '#core/records/parties.ts'
import { storedToken } from '#web/session/tokens.ts'
import { reloadParty } from '../party/attempt.ts'
import { sayFailed } from '../party/say-failed.ts'
import { state } from '../state.ts'
import { answerRequest, fetchRequests } from './api.ts'

type RequestId = PartyJoinRequest['request_id']
type RequestsFilter = 'all' | 'pending' | 'approved' | 'declined'

const initial = () => ({
  /** Whose requests are shown. */
  requestsModalParty: null as Party | null,
  partyRequests: [] as PartyJoinRequest[],
  requestsLoading: false,
  requestsFilter: 'all' as RequestsFilter,
  /** Somebody has got an answer since the list was opened. */
  hasAnswered: false,
})
export const requests = reactive(initial())
/** Requests whose answer is on its way. */
export const answering = reactive(new Set<RequestId>())

export const filteredRequests = computed(() =>
  requests.partyRequests.filter(
    ({ status }) => requests.requestsFilter === 'all' || status === requests.requestsFilter,
  ),
)
export const requestsCounts = computed(() => {
  const count = (wanted: PartyRequestStatus) =>
    requests.partyRequests.filter(({ status }) => status === wanted).length
  return {
    all: requests.partyRequests.length,
    pending: count('pending'),
    approved: count('approved'),
    declined: count('declined'),
  }
})

/** Raised each time that the list is opened: an answer to an earlier opening is dropped. */
let openings = 0

export function closeRequestsModal() {
  // More people may come now.
  const { hasAnswered, requestsModalParty: party } = requests
  if (hasAnswered && party) void reloadParty(party.party_id).catch(() => {})
  Object.assign(requests, initial())
}

export async function viewPartyRequests(id: Party['party_id']) {
  if (!storedToken()) return window.NavigationUtils?.redirectToLogin()
  // The list of own parties may have failed to load, while one of them lies open.
  const { selectedParty, partyMap } = state
  const own = [...partyMap.myParties.hosted_parties, ...(selectedParty?.is_host ? [selectedParty] : [])]
  const party = own.find(({ party_id }) => party_id === id)
  if (!party) return window.ToastUtils?.show('Party not found', 'error')
  Object.assign(requests, initial(), { requestsModalParty: party, requestsLoading: true })
  const mine = ++openings
  const isShown = () => mine === openings && !!requests.requestsModalParty
  try {
    const found = await fetchRequests(id)
    if (isShown()) requests.partyRequests = found
  } catch {
    if (!isShown()) return
    window.ToastUtils?.show('Error loading party requests', 'error')
    closeRequestsModal()
  } finally {
    if (isShown()) requests.requestsLoading = false
  }
}

const outcomes = { approve: 'approved', decline: 'declined' } as const
const failures = { approve: 'Error approving request', decline: 'Error declining request' }

/** The list tells whether an answer that got lost has arrived. */
async function send(id: RequestId, answer: 'approve' | 'decline', party: Party | null) {
  try {
    await answerRequest(id, answer)
  } catch (failure) {
    const found = isUnclear(failure) && party ? await fetchRequests(party.party_id).catch(() => []) : []
    if (!found.some(({ request_id, status }) => request_id === id && status === outcomes[answer]))
      throw failure
  }
}

async function answerTo(id: RequestId, answer: 'approve' | 'decline') {
  if (!storedToken()) return window.NavigationUtils?.redirectToLogin()
  if (answering.has(id)) return
  answering.add(id)
  const { requestsModalParty: party } = requests
  try {
    await send(id, answer, party)
    const request = requests.partyRequests.find(({ request_id }) => request_id === id)
    if (request) {
      request.status = outcomes[answer]
      requests.hasAnswered = true
    } else if (party) void reloadParty(party.party_id).catch(() => {})
    if (answer === 'approve') window.ToastUtils?.show('Request approved!', 'success')
    else window.ToastUtils?.show('Request declined', 'info')
  } catch (error) {
    const isRefused = !!(error as ApiErrorShape).status
    sayFailed(error, isRefused ? `Failed to ${answer} request` : failures[answer])
  } finally {
    answering.delete(id)
  }
}
export const approveRequest = (id: RequestId) => answerTo(id, 'approve')
export const declineRequest = (id: RequestId) => answerTo(id, 'decline')
