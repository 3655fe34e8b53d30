import { reactive } from 'vue'
import type { MeetingDetails } from '#core/records/dates.ts'
import { useToast } from '#ui/useToast.ts'
import { type MeetingTexts, putMeetingDetails } from '../api.ts'
import type { DateItem } from '../lists/item.ts'
import { sayFailed } from '../say-failed.ts'
import { state } from '../state.ts'

export const meetingDetails = reactive({
  meetingDetailsEditing: false,
  meetingDetailsSaving: false,
  meetingDetailsForm: { direction_instructions: '', appearance_description: '' },
})
/** What somebody has begun to write, by dates: a dialog that was closed by mistake loses nothing. */
const begun = new Map<number, typeof meetingDetails.meetingDetailsForm>()

export const hasMeetingDetails = ({ _raw }: DateItem) =>
  !!(_raw.direction_instructions || _raw.appearance_description)

export function startEditingMeetingDetails({ id, _raw }: DateItem) {
  const form = begun.get(id) ?? {
    direction_instructions: _raw.direction_instructions ?? '',
    appearance_description: _raw.appearance_description ?? '',
  }
  begun.set(id, form)
  Object.assign(meetingDetails, { meetingDetailsForm: form, meetingDetailsEditing: true })
}
export function cancelEditingMeetingDetails({ id }: DateItem) {
  begun.delete(id)
  stopEditing()
}
/** For another date that is opened or closed. */
export const stopEditing = () =>
  Object.assign(meetingDetails, { meetingDetailsEditing: false, meetingDetailsSaving: false })

/** The lists may have been read anew since the date was opened: each copy of its record learns the change. */
function change({ id, _raw }: DateItem, details: Partial<MeetingDetails>) {
  const listed = state.scheduledDates.find(date => date.scheduled_date_id === id)
  for (const record of [_raw, listed]) if (record) Object.assign(record, details)
}

export async function saveMeetingDetails(item: DateItem) {
  if (meetingDetails.meetingDetailsSaving) return
  meetingDetails.meetingDetailsSaving = true
  const form = meetingDetails.meetingDetailsForm
  const { direction_instructions, appearance_description } = form
  const isOpen = () => state.selectedItem === item && meetingDetails.meetingDetailsForm === form
  try {
    const texts: MeetingTexts = {
      direction_instructions: direction_instructions || null,
      appearance_description: appearance_description || null,
    }
    const stored = await putMeetingDetails(item.id, texts)
    change(item, {
      direction_instructions: stored?.direction_instructions ?? direction_instructions,
      appearance_description: stored?.appearance_description ?? appearance_description,
    })
    begun.delete(item.id)
    if (isOpen()) stopEditing()
    useToast().show('Meeting details saved', 'success')
  } catch (error) {
    sayFailed(error, 'Failed to save meeting details')
  } finally {
    if (isOpen()) meetingDetails.meetingDetailsSaving = false
  }
}
