/*
 * Holds the form for one message to many people, with optional gifts, and words the outcome. The
 * text and the sending flag are kept at module level, the rest belongs to each use. A submit
 * passes through the gift tray and ends in one of three ways: a result with recipients, a result
 * without any, or no result when only the wallet shows the payment. Success clears the form and
 * loads the people again, whereas a failure leaves text and choice in place for another try.
 */
import { computed, ref } from 'vue'
import { messageMany } from '#core/discovery/api.ts'
import { type Token, type Vibe, withNextSnippet, withToken } from '#core/discovery/bulk-message.ts'
import { failureText, isUnclear } from '#core/errors/unclear.ts'
import type { BulkMessageResult } from '#core/records/bulk.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { personal } from '../session/personal.ts'
import { sameSession } from '../session/same-session.ts'
import { refusedGate } from '../trust/useFeatureGates.ts'
import { useGiftTray } from './useGiftTray.ts'
import { useRecipients } from './useRecipients.ts'

/** UTF-16 units of the backend's words that are shown. */
const DETAIL_LIMIT = 120

export const peopleOrPerson = (count: number) => (count === 1 ? 'person' : 'people')

/** What to say of a message that went out. Without a result, only the wallet tells that it did. */
export function sentLine(result: BulkMessageResult | undefined): string {
  // Missing counts are taken as 0. With 3 recipients, 2 gifts and 1 resting the line reads
  // "Message + 2 gift types sent to 3 people (1 on inbox break)".
  if (!result) return 'Your message and gifts were sent'
  const { recipients_count: people = 0, gifts_sent: gifts = 0, fatigue_excluded_count: resting = 0 } = result
  const what = gifts > 0 ? `Message + ${gifts} gift type${gifts > 1 ? 's' : ''}` : 'Message'
  const rest = resting > 0 ? ` (${resting} on inbox break)` : ''
  return `${what} sent to ${people} ${peopleOrPerson(people)}${rest}`
}

/** There for the next visit until it has been sent. */
const message = personal(() => '')
const isSending = personal(() => false)

/** One first message to many people nearby. */
export function useBulkMessage() {
  const { impact, selection, notification } = useHaptics()
  const toast = useToast()
  const isLeft = useIsLeft()
  // The search range is fixed here and doesn't follow the profile. Whoever already has a
  // conversation counts as reached and can't be chosen.
  const recipients = useRecipients(
    () => ({ min_age: 18, max_age: 99, max_distance: 500 }),
    person => person.has_conversation === true,
  )
  const tray = useGiftTray(() => recipients.chosen.value.length)

  const vibe = ref<Vibe | null>(null)
  /** What the backend asks for first. */
  const gate = ref<GatedFeature | null>(null)
  const isReady = computed(() => !!recipients.chosen.value.length && !!message.value.trim())

  function chooseVibe(next: Vibe) {
    // Choosing the same vibe again takes it back. The comparison is by identity, so pass the same
    // object each time.
    vibe.value = vibe.value === next ? null : next
  }
  function addSnippet({ snippets }: Vibe) {
    void selection()
    message.value = withNextSnippet(message.value, snippets)
  }
  function addToken(token: Token) {
    void selection()
    message.value = withToken(message.value, token)
  }

  function complain(line: string) {
    void notification('error')
    toast.show(line, 'error')
  }

  async function submit() {
    void impact('medium')
    if (isSending.value) return
    // The checks below use the same copies that are sent, so later edits can't slip into the
    // request.
    const people = recipients.chosen.value
    const text = message.value.trim()
    if (!people.length) return complain('Select at least one person to message')
    if (!text) return complain('Please write a message first')
    const hasGifts = tray.chosen.value.length > 0
    const isSame = sameSession()
    isSending.value = true
    try {
      // An empty reply is turned into {}, because undefined has a meaning of its own here: paid,
      // but known from the wallet alone. With {} the count is 0 and the branch for no new
      // recipients runs.
      const result = await tray.send('message', people, gifts =>
        messageMany({ message: text, recipient_profile_secure_ids: people, ...gifts }).then(
          reply => reply ?? {},
        ),
      )
      if (!isSame()) return
      // Nobody was reached, so text, gifts and choice all stay. If some were left out for an inbox
      // break, the line says how many.
      if (result && !((result.recipients_count ?? 0) > 0)) {
        const isResting = (result.fatigue_excluded_count ?? 0) > 0
        return toast.show(isResting ? sentLine(result) : 'No new recipients (all already messaged)', 'info')
      }
      void notification('success')
      toast.show(sentLine(result), 'success')
      // What was typed since isn't sent yet.
      if (message.value.trim() === text) message.value = ''
      // Released before the list is loaded again, so the form isn't held up by that request.
      isSending.value = false
      vibe.value = null
      recipients.clear()
      tray.clear()
      if (hasGifts) void tray.reloadBalance()
      if (isLeft()) return
      // The tab changes after the new page is in, so that people just written to can be found
      // there.
      await recipients.load(true)
      recipients.tab.value = 'already'
    } catch (error) {
      if (!isSame()) return
      // A refusal that names a gate is shown through it. The toast is for the other errors, which
      // would otherwise go unseen.
      gate.value = refusedGate(error, 'message')
      if (!gate.value) complain(failureText(error, 'Failed to send', DETAIL_LIMIT))
      if (isUnclear(error) && !isLeft()) await recipients.lookAgain()
      if (hasGifts) void tray.reloadBalance()
    } finally {
      if (isSame()) isSending.value = false
    }
  }

  return {
    recipients,
    tray,
    message,
    vibe,
    isSending,
    gate,
    isReady,
    chooseVibe,
    addSnippet,
    addToken,
    submit,
  }
}
