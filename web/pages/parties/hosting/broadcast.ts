import { reactive } from 'vue'
import type { Party } from '#core/records/parties.ts'
import { attempt, once } from '../party/attempt.ts'
import { changeParty } from '../party/records.ts'
import { broadcast } from './api.ts'

/** What hosts have written and not sent yet, by party: nobody else's guests get it, and closing the page loses none. */
export const broadcastMessages: Record<Party['party_id'], string> = reactive({})

/** Tells all approved guests something. */
export async function sendBroadcast({ party_id: id, broadcasts_used: before = 0 }: Party) {
  const written = broadcastMessages[id] ?? ''
  const message = written.trim()
  if (!message) return
  async function send() {
    // A second copy would go to every guest.
    const reply = await attempt(
      id,
      () => broadcast(id, message),
      ({ broadcasts_used = 0 }) => broadcasts_used > before && { broadcast: { broadcasts_used } },
    )
    const { recipient_count = 'all', broadcasts_used = before + 1 } = reply?.broadcast ?? {}
    changeParty(id, { broadcasts_used })
    // Something else may have been written meanwhile.
    if (broadcastMessages[id] === written) broadcastMessages[id] = ''
    window.ToastUtils?.show(`Broadcast sent to ${recipient_count} guests`, 'success')
  }
  await once('broadcast', id, send, 'Could not send broadcast')
}
