/*
 * Describes the profile editor as data: sections in their order on screen, each with its fields
 * and their limits. Fields with a fixed list of answers mostly go through `choice`, which looks
 * the list up by the field's own name; the others are written out. A new entry here has to be a
 * field of the own profile.
 */
import { choicesOf, profileChoices, wantKidsChoices } from '#core/profile/choices.ts'
import type { ProfileField } from '#core/profile/field.ts'
import type { OwnProfile } from '#core/records/profile.ts'

interface Field extends ProfileField {
  /**
   * Narrows the name to the keys of the profile, so a misspelt field fails the type check.
   */
  name: keyof OwnProfile
}

/**
 * One name serves as profile field and as key of the choice lists, so both have to be spelled
 * alike. `want_kids` is written out below because its list is kept separately.
 */
const choice = (name: keyof typeof profileChoices, label: string): Field => ({
  name,
  label,
  choices: choicesOf(profileChoices[name]),
})

/** What somebody can say about themselves, in the order of the editor. */
export const sections: { title: string; fields: Field[] }[] = [
  {
    title: 'Basic Info',
    fields: [
      { name: 'nick_name', label: 'Nickname', most: 100, placeholder: 'Your display name', wide: true },
      { name: 'age', label: 'Age', range: [18, 120] },
      choice('gender', 'Gender'),
      {
        name: 'bio',
        label: 'About Me',
        most: 1000,
        placeholder: 'Tell others about yourself...',
        wide: true,
        rows: 3,
      },
      choice('looking_for', 'Looking For'),
      { name: 'career', label: 'Career', most: 100, placeholder: 'Your profession' },
    ],
  },
  {
    title: 'Physical',
    fields: [
      { name: 'height', label: 'Height (cm)', range: [100, 250], placeholder: '170' },
      { name: 'weight', label: 'Weight (kg)', range: [30, 300], placeholder: '70' },
      { name: 'ethnicity', label: 'Ethnicity', most: 50, placeholder: 'Optional' },
      choice('body_type', 'Body Type'),
    ],
  },
  {
    title: 'Life Details',
    fields: [
      choice('relationship_status', 'Relationship'),
      choice('education_level', 'Education'),
      choice('has_kids', 'Has Kids'),
      { name: 'want_kids', label: 'Want Kids', choices: wantKidsChoices },
      choice('smoking', 'Smoking'),
      choice('drinking', 'Drinking'),
      { name: 'religion', label: 'Religion', most: 50, placeholder: 'Optional' },
      { name: 'language', label: 'Language', most: 50, placeholder: 'English' },
    ],
  },
]
