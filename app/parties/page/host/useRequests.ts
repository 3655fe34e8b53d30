import { computed, ref } from 'vue'
import { failureText, isUnclear } from '#core/errors/unclear.ts'
import type { PartyJoinRequest } from '#core/records/parties.ts'
import { useHaptics } from '../../../native/haptics.ts'
import { useReconnect } from '../../../realtime/on-reconnect.ts'
import { useSocketEvent } from '../../../realtime/useSocket.ts'
import { answerRequest, fetchRequests } from '../api.ts'
import { useSay } from '../say.ts'
import type { PartyOnPage } from '../useParty.ts'
import { useReading } from '../useReading.ts'

const outcome = { approve: 'approved', decline: 'declined' } as const

/** Who wants to come. It is asked for when the host opens the list. */
export function useRequests({ id, load: loadParty }: PartyOnPage) {
  const { tap, notification } = useHaptics()
  const { say, sayFailed } = useSay()
  const { value: requests, isReading, read, change } = useReading(() => fetchRequests(id))
  const isOpen = ref(false)
  /** Requests whose answer is on its way. */
  const answering = ref(new Set<number>())

  async function load() {
    if (!(await read()) && isOpen.value && !isReading.value) say('Failed to load requests', 'error')
  }
  function open() {
    void tap()
    isOpen.value = true
    void load()
  }
  /** Others may have asked, or the list couldn't be read. */
  const renew = () => (requests.value || isOpen.value) && read()
  useSocketEvent('party_join_request_received', renew)
  useReconnect(renew)

  const statusOf = (asked: PartyJoinRequest) =>
    requests.value?.find(({ request_id }) => request_id === asked.request_id)?.status

  async function answer(request: PartyJoinRequest, how: 'approve' | 'decline') {
    const { request_id } = request
    if (answering.value.has(request_id)) return
    answering.value.add(request_id)
    void tap()
    const status = outcome[how]
    try {
      await answerRequest(request_id, how).catch(async error => {
        // The list tells whether an answer that got lost has arrived.
        if (!isUnclear(error) || !(await read()) || statusOf(request) !== status) throw error
      })
      change(
        (requests.value ?? []).map(each => (each.request_id === request_id ? { ...each, status } : each)),
      )
      void notification('success')
      say(`Request ${status}`, 'success')
      void loadParty()
    } catch (error) {
      sayFailed(error, `Failed to ${how} request`, failureText)
    }
    answering.value.delete(request_id)
  }

  return {
    requests,
    isReading,
    isOpen,
    answering,
    pending: computed(() => requests.value?.filter(({ status }) => status === 'pending').length ?? 0),
    open,
    load,
    answer,
  }
}
export type Requests = ReturnType<typeof useRequests>
