/*
 * Shows a host the requests to join a party and sends the answers. `open` and `load` read the
 * list, `answer` goes through `answering` to `send`, and `pending` is counted anew from whatever
 * the list holds. `answering` belongs to the module, so all users of `useRequests` share it.
 */
import { computed, ref } from 'vue'
import { failureText } from '#core/errors/unclear.ts'
import type { Answer } from '#core/parties/api.ts'
import type { PartyJoinRequest } from '#core/records/parties.ts'
import { underWay } from '#ui/under-way.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { useHaptics } from '../../../native/haptics.ts'
import { answerRequest, requestsTo } from '../../own-parties.ts'
import { useSay } from '../say.ts'
import type { PartyOnPage } from '../useParty.ts'

const outcome = { approve: 'approved', decline: 'declined' } as const
/** Requests whose answer is on its way. */
const answering = underWay<PartyJoinRequest['request_id']>()

/** Who wants to come. It is asked for when the host opens the list. */
export function useRequests({ id }: PartyOnPage) {
  const { tap, notification } = useHaptics()
  const { say, sayFailed } = useSay()
  const list = requestsTo(id)
  const { value: requests, isLoading, read } = list
  const isOpen = ref(false)
  // The condition holds while the list is open, and stays true once requests were read: an empty
  // array counts as read, too.
  useCurrent(
    [list],
    computed(() => isOpen.value || !!requests.value),
  )

  async function load() {
    // A failed read is mentioned only if the list is still open when it ends.
    if (!(await read()) && isOpen.value) say('Failed to load requests', 'error')
  }
  async function send({ request_id }: PartyJoinRequest, how: Answer) {
    void tap()
    try {
      await answerRequest(id, request_id, how)
      void notification('success')
      say(`Request ${outcome[how]}`, 'success')
    } catch (error) {
      // The failure ends here, so `answering.run` gets a promise that resolves either way.
      sayFailed(error, `Failed to ${how} request`, failureText)
    }
  }

  return {
    requests,
    isLoading,
    isOpen,
    answering,
    pending: computed(() => requests.value?.filter(({ status }) => status === 'pending').length ?? 0),
    // Opens at once and reads afterwards, so the list may be seen before its requests are there.
    open() {
      void tap()
      isOpen.value = true
      void load()
    },
    load,
    answer: (request: PartyJoinRequest, how: Answer) =>
      answering.run(request.request_id, () => send(request, how)),
  }
}
export type Requests = ReturnType<typeof useRequests>
