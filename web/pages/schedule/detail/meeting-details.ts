/*
 * Keeps what somebody writes about where and how to be found on a date, and saves it. Each draft
 * lives in a map under the date's id, and the form shown is that same reactive object, so typing
 * changes the draft itself. Editing has to begin before saving, which takes the draft as given.
 */
import { reactive } from 'vue'
import { describeMeeting } from '#core/dates/own-dates.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import type { DateItem } from '../lists/item.ts'
import { sayFailed } from '../say-failed.ts'

interface Form {
  direction_instructions: string
  appearance_description: string
}
export const meetingDetails = reactive({
  meetingDetailsEditing: false,
  meetingDetailsForm: { direction_instructions: '', appearance_description: '' } as Form,
})
/** What somebody has begun to write, by dates: a dialog that was closed by mistake loses nothing. */
const begun = reactive(new Map<DateItem['id'], Form>())
export const savingDetails = underWay<DateItem['id']>()

export const hasMeetingDetails = ({ _raw }: DateItem) =>
  !!(_raw.direction_instructions || _raw.appearance_description)

export function startEditingMeetingDetails({ id, _raw }: DateItem) {
  // A draft that exists wins over the stored record; the record fills the form just when there is
  // none.
  if (!begun.has(id))
    begun.set(id, {
      direction_instructions: _raw.direction_instructions ?? '',
      appearance_description: _raw.appearance_description ?? '',
    })
  Object.assign(meetingDetails, { meetingDetailsForm: begun.get(id), meetingDetailsEditing: true })
}
export function cancelEditingMeetingDetails({ id }: DateItem) {
  // Cancelling drops the draft, while stopEditing alone hides the form and leaves it.
  begun.delete(id)
  stopEditing()
}
/** For another date that is opened or closed. */
export function stopEditing() {
  meetingDetails.meetingDetailsEditing = false
}

export const saveMeetingDetails = ({ id }: DateItem) =>
  savingDetails.run(id, async () => {
    const form = begun.get(id)!
    try {
      // An emptied field goes out as null. If this throws, draft and form stay for another try.
      await describeMeeting(id, {
        direction_instructions: form.direction_instructions || null,
        appearance_description: form.appearance_description || null,
      })
      // Somebody may cancel and begin anew while the request runs; that newer draft is another
      // object and stays.
      if (begun.get(id) === form) begun.delete(id)
      // By now the form may belong to another date, which must not be closed.
      if (meetingDetails.meetingDetailsForm === form) stopEditing()
      useToast().show('Meeting details saved', 'success')
    } catch (error) {
      sayFailed(error, 'Failed to save meeting details')
    }
  })
