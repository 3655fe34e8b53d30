import type { OwnProfile } from '#core/records/profile.ts'
import { sections } from './fields.ts'

/** Everything as typed, by its name in the profile; empty where nothing is set. */
export type ProfileForm = Record<string, string>

export const formOf = (profile: OwnProfile): ProfileForm =>
  Object.fromEntries(
    sections.flatMap(({ fields }) =>
      fields.map(({ name }) => [name, profile[name] === false ? 'false' : String(profile[name] || '')]),
    ),
  )

/** What is sent. Nobody can do without a name, an age and a gender: emptied, they stay as they were. */
export function changesOf(form: ProfileForm): Partial<OwnProfile> {
  const text = (name: keyof OwnProfile) => form[name] || null
  const number = (name: keyof OwnProfile) => Number(form[name]) || null
  const [nick_name, age, gender] = [text('nick_name'), number('age'), text('gender')]
  return {
    bio: form.bio ?? '',
    looking_for: text('looking_for'),
    career: text('career'),
    height: number('height'),
    weight: number('weight'),
    ethnicity: text('ethnicity'),
    body_type: text('body_type'),
    language: text('language'),
    relationship_status: text('relationship_status'),
    has_kids: text('has_kids'),
    want_kids: form.want_kids ? form.want_kids === 'true' : null,
    education_level: text('education_level'),
    smoking: text('smoking'),
    drinking: text('drinking'),
    religion: text('religion'),
    ...(nick_name && { nick_name }),
    ...(age && { age }),
    ...(gender && { gender: gender as OwnProfile['gender'] }),
  }
}
