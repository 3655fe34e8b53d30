import type { CallPlacer } from '#core/globals/web-calls.ts'
import type { CallType } from '#core/records/calls.ts'
import { useToast } from '#ui/useToast.ts'
import { isLinkWanted } from '#web/navigation/ask-about-link.ts'
import { photoAddress } from '#web/person/avatar-address.ts'
import { socket } from '../connection/connection.ts'
import { isOpen, state } from '../state.ts'
import { toggleGiftTray } from '../trays/trays.ts'
import { guardCallGate } from './gate.ts'
import { say } from './say.ts'

/** Milliseconds after a call was placed in which another press changes nothing. */
const REST = 1000

/** The window's calls: there from the first connection on. */
export const callManager = () =>
  (window.globalCallManager ?? window.callManager) as CallPlacer | null | undefined

/** Milliseconds in which the page can be seen before a call that its address asks for. */
const PAUSE = 800

let isCallInitiating = false
let rest: ReturnType<typeof setTimeout> | undefined

/** The last call is over: the next one can begin. */
export function endRest() {
  clearTimeout(rest)
  isCallInitiating = false
}

/** Calls whoever is open now, or somebody else, whatever is open when the questions before it are answered. */
export async function startCall(type: CallType, person = state.selectedConversation) {
  const calls = callManager()
  if (isCallInitiating || calls?.isInActiveCall())
    return say('Call is already active or being initiated...', 'info')
  if (!person) return say('Please select a conversation first', 'error')
  const { id } = state.currentUser
  if (id && String(id) === String(person.other_user_id)) return say('You cannot call yourself.', 'info')
  if (!calls || !socket.value?.connected) return say('Connecting to server — please wait a moment.', 'error')

  isCallInitiating = true
  if (!(await guardCallGate(person))) return endRest()
  useToast().showOnce(`Initiating ${type === 'video' ? 'video' : 'voice'} call...`, 'info')
  await calls.placeCall(person.other_user_id, type, {
    name: person.other_user_name,
    avatar: photoAddress(person.other_user_avatar) ?? '',
    profileSecureId: person.other_profile_secure_id,
  })
  // It may be over already.
  if (isCallInitiating) rest = setTimeout(endRest, REST)
}

/** Does what the page's address asked for; returns what takes that back. */
export function answerAddress(wanted: string): () => void {
  if (wanted === 'restore') callManager()?.showActiveCallOverlay()
  else if (wanted === 'gift' && state.selectedConversation) toggleGiftTray()
  else if (wanted && state.selectedConversation) {
    const { other_user_id, other_user_name } = state.selectedConversation
    const type = wanted === 'audio' ? 'audio' : 'video'
    const call = async () => {
      const question = `They will ${type === 'audio' ? 'hear' : 'see and hear'} you as soon as they answer.`
      if ((await isLinkWanted(`Call ${other_user_name}?`, question, 'Call')) && isOpen(other_user_id))
        void startCall(type)
    }
    const timer = setTimeout(call, PAUSE)
    return () => clearTimeout(timer)
  }
  return () => {}
}
