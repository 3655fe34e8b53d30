import { computed } from 'vue'
import type { OwnProfile } from '#core/records/profile.ts'
import { state } from '../state.ts'
import { type FormField, fieldNames, formFields, type ProfileForm } from './fields.ts'
import { fromFeet, inFeet } from './height.ts'

/** Emptied numbers come as an empty text or as none. */
const sentValue = (value: ProfileForm[FormField]) => (value === '' || Number.isNaN(value) ? null : value)

/** The form as the profile has it. */
export const profileOf = (form: ProfileForm) =>
  Object.fromEntries(fieldNames.map(field => [formFields[field], sentValue(form[field])]))

const editedFields = () =>
  fieldNames.filter(field => sentValue(state.profileForm[field]) !== sentValue(state.snapshot[field]))
/** Something here isn't saved yet. */
export const isEdited = computed(
  () => editedFields().length > 0 || state.interestsEdited || !!state.newInterest.trim(),
)

/** Fills the form. What somebody types while the profile is on its way stays. */
export function populateProfileForm(profile: OwnProfile | null | undefined) {
  if (!profile) return
  const typed = editedFields().map(field => [field, state.profileForm[field]])
  for (const field of fieldNames) {
    const value = profile[formFields[field]]
    if (value !== undefined) state.profileForm[field] = value as ProfileForm[FormField]
  }
  state.emailVerified = !!profile.email_verified
  state.isVerifiedIdentity = !!profile.is_verified_identity
  state.livenessVerified = !!profile.liveness_verified
  state.currentExplorerVideoUrl = profile.explorer_video_url ?? null
  state.currentExplorerVideoThumbnailUrl = profile.explorer_video_thumbnail_url ?? null
  state.snapshot = { ...state.profileForm }
  Object.assign(state.profileForm, Object.fromEntries(typed))
  state.profileError = ''
  state.isFilled = true
}

export const heightDisplay = computed({
  get: () => inFeet(state.profileForm.Height),
  set(text: string) {
    const cm = fromFeet(text)
    if (cm !== undefined) state.profileForm.Height = cm
  },
})

const BASICS: FormField[] = [
  ...(['NickName', 'Gender', 'Age', 'Bio', 'LookingFor'] as const),
  ...(['EducationLevel', 'RelationshipStatus', 'Smoking', 'Drinking'] as const),
]
/** How much of the basics is filled in. The service has a figure of its own, `completenessPct`. */
export const profileCompletionPercentage = computed(() => {
  const filled = BASICS.filter(field => (state.profileForm[field] ?? '') !== '')
  return Math.round((100 * filled.length) / BASICS.length)
})
