import { reactive } from 'vue'
import { broadcast } from '#core/parties/own-parties.ts'
import type { Party } from '#core/records/parties.ts'
import { telling } from '#ui/parties/under-way.ts'
import { act } from '../party/act.ts'

/** What hosts have written and not sent yet, by party: nobody else's guests get it, and closing the page loses none. */
export const broadcastMessages: Record<Party['party_id'], string> = reactive({})

/** Tells all approved guests something. */
export async function sendBroadcast({ party_id: id }: Party) {
  const written = broadcastMessages[id] ?? ''
  const message = written.trim()
  if (!message) return
  async function send() {
    const count = await broadcast(id, message)
    // Something else may have been written meanwhile.
    if (broadcastMessages[id] === written) broadcastMessages[id] = ''
    window.ToastUtils?.show(`Broadcast sent to ${count ?? 'all'} guests`, 'success')
  }
  await act(telling, id, send, 'Could not send broadcast')
}
