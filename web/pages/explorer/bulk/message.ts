/*
 * Keeps the text and send state of one message for many people, next to who is picked and which
 * gifts go along. The tag functions only rewrite the text. `sendBulkMessage` takes a snapshot of
 * text and ids, sends them through `gifts.send`, and then uses the answer to mark cards and empty
 * the form. After a failure the text and the picks stay for another try.
 */
import { shallowReactive } from 'vue'
import { messageMany } from '#core/discovery/api.ts'
import { type Token, type Vibe, withNextSnippet, withToken } from '#core/discovery/bulk-message.ts'
import { isUnclear } from '#core/errors/unclear.ts'
import { useToast } from '#ui/useToast.ts'
import { direct } from '#web/http/direct.ts'
import { passGate } from '../contact/gate.ts'
import { refreshWalletBalance } from '../contact/purse.ts'
import { state } from '../state.ts'
import { chooseGifts, whyNot } from './gifts.ts'
import { chooseRecipients } from './recipients.ts'

/** One first message for many: a "signal". */
export const signal = shallowReactive({
  bulkMessage: '',
  isSendingBulk: false,
  /** It may have gone out, and nobody can look. */
  isUnsure: false,
})
export const recipients = chooseRecipients(card => card.has_conversation)
export const gifts = chooseGifts(() => recipients.picked.ids.length)

export function insertTag({ snippets }: Vibe) {
  signal.bulkMessage = withNextSnippet(signal.bulkMessage, snippets)
}
export function insertSmartTag(token: Token) {
  signal.bulkMessage = withToken(signal.bulkMessage, token)
}

export async function sendBulkMessage() {
  if (!passGate('message', 'bulk-messaging')) return
  const { bulkMessage: message, isSendingBulk } = signal
  // Ids as they were at the press: they are both what is sent and, where the reply lists nobody,
  // what is marked afterwards.
  const people = [...recipients.picked.ids]
  if (isSendingBulk || !people.length || !message) return
  const { show } = useToast()
  // Read before the send, because `gifts.clear()` empties the choice on success and the `finally`
  // block still has to know.
  const hasGifts = gifts.ids.value.length > 0
  signal.isSendingBulk = true
  try {
    const reply = await gifts.send('message', people, present =>
      messageMany({ message, recipient_profile_secure_ids: people, ...present }, direct),
    )
    signal.isUnsure = false
    const result = reply ?? {}
    // Without a reply, three picked people give a `count` of 3, which keeps the early return below
    // from firing. A reply that lists two ids but no `recipients_count` gives 2.
    const reached = result.sent_profile_secure_ids ?? people
    const count = result.recipients_count ?? reached.length
    const onBreak = result.fatigue_excluded_count ?? 0
    const sent = onBreak
      ? `Signal to ${count} people (${onBreak} on inbox break today)`
      : `Signal broadcasted to ${count} recipients!`
    // The wallet may tell that it went out, but not to how many.
    const line = reply ? sent : 'Your signal and gifts were sent.'
    // Nobody got it: what was written and chosen stays for others.
    if (!count) return show(onBreak ? line : 'No new recipients (all already messaged)', 'info')
    show(line, 'success')
    for (const card of state.searchResults) if (reached.includes(card.id)) card.has_conversation = true
    recipients.picked.tab = 'already'
    // What was written during the send is a new message.
    if (signal.bulkMessage === message) signal.bulkMessage = ''
    recipients.unselectAll()
    gifts.clear()
  } catch (error) {
    console.error('Error sending bulk message:', error)
    // Doubt from an earlier try outlasts a clear failure; only a send that returns resets it.
    signal.isUnsure ||= isUnclear(error)
    show(whyNot(error, 'Failed to send messages', 'Error sending messages'), 'error')
  } finally {
    signal.isSendingBulk = false
    if (hasGifts) void refreshWalletBalance()
  }
}
