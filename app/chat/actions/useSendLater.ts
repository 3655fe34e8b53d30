/*
 * Schedules the typed text for a later time, and lists and cancels what is waiting for this
 * person. Opening copies the chat field into a sheet with a suggested time and limits; scheduling
 * sends that copy and then clears the field and the sheet, each only if it still holds the text
 * that was sent. The list comes from a reading kept by user id, which is read again after
 * scheduling and trimmed directly after a cancellation.
 */
import { computed, type Ref, ref } from 'vue'
import { cancelScheduled, fetchScheduled, scheduleMessage } from '#core/chat/api.ts'
import { scheduleOnce } from '#core/chat/schedule-once.ts'
import { friendlyError } from '#core/errors/friendly-error.ts'
import { failureText, unclearOr } from '#core/errors/unclear.ts'
import { readingsById } from '#core/page/reading.ts'
import type { ScheduledMessage } from '#core/records/chat.ts'
import { fieldTime } from '#core/time/field-time.ts'
import { formatScheduledTime } from '#ui/time.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'

const MINUTE = 60_000
const SOONEST = 6 * MINUTE
/**
 * Thirty days in milliseconds: 30 × 24 × 60 × 60,000 = 2,592,000,000.
 */
const LATEST = 30 * 24 * 60 * MINUTE

/**
 * Builds a test for one id, used below both to filter the list and to check that the id is gone
 * from it.
 */
const isOther =
  (id: number) =>
  ({ scheduled_message_id }: ScheduledMessage) =>
    scheduled_message_id !== id

const waitingFor = readingsById(fetchScheduled)

/** Texts that the backend sends at their time. `field` is what is being typed. */
export function useSendLater(otherUserId: string, field: Ref<string>) {
  const toast = useToast()
  const waiting = waitingFor(otherUserId)
  // Before the first reading there is no value, and the list counts as empty.
  const scheduled = computed(() => waiting.value.value ?? [])
  const isOpen = ref(false)
  const isScheduling = ref(false)
  const text = ref('')
  const time = ref('')
  const range = ref({ min: '', max: '' })

  /** Tells whether there is anything to send. */
  function open(): boolean {
    const typed = field.value.trim()
    if (!typed) {
      toast.show('Type a message first', 'warning')
      return false
    }
    const now = new Date()
    text.value = typed
    // Suggests nine in the morning of the next day, local time. Date carries an overflowing day
    // into the next month: on 31 January the day is 32, which gives 1 February.
    time.value = fieldTime(new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1, 9))
    range.value = {
      min: fieldTime(new Date(now.getTime() + SOONEST)),
      max: fieldTime(new Date(now.getTime() + LATEST)),
    }
    isOpen.value = true
    return true
  }

  const ask = scheduleOnce({ ask: scheduleMessage, list: () => fetchScheduled(otherUserId) })

  async function schedule() {
    if (!time.value || !text.value || isScheduling.value) return
    // Kept apart from the sheet's text, which can be edited during the request; the comparisons
    // below need what was really sent.
    const content = text.value
    isScheduling.value = true
    try {
      // A time without a zone is read as local and then written in UTC: 09:00 typed two hours
      // ahead of UTC goes out as 07:00Z. An unreadable time throws here and ends in the catch
      // below.
      const scheduled_at = new Date(time.value).toISOString()
      await ask({
        recipient_id: Number(otherUserId),
        content,
        message_type: 'text',
        scheduled_at,
      })
      // What was typed since then is another text.
      if (field.value.trim() === content) field.value = ''
      if (text.value === content) {
        isOpen.value = false
        text.value = time.value = ''
      }
      toast.show(`Message scheduled for ${formatScheduledTime(scheduled_at)}`, 'success')
      void useHaptics().tap()
      void waiting.read()
    } catch (error) {
      toast.show(unclearOr(error, friendlyError(error, 'Could not schedule message')), 'error')
    } finally {
      isScheduling.value = false
    }
  }

  async function cancel({ scheduled_message_id: id }: ScheduledMessage) {
    try {
      // The second function tells from a list whether the cancellation took hold: no entry may
      // have this id any more, which is also true of an empty list.
      await waiting.attempt(
        () => cancelScheduled(id),
        now => now.every(isOther(id)),
      )
      waiting.change(known => known.filter(isOther(id)))
      toast.show('Scheduled message cancelled', 'success')
    } catch (error) {
      toast.show(failureText(error, 'Could not cancel scheduled message. Please try again.'), 'error')
    }
  }

  return { scheduled, isOpen, isScheduling, text, time, range, load: waiting.read, open, schedule, cancel }
}
export type SendLater = ReturnType<typeof useSendLater>
