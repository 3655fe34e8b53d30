import { filterChoices } from '#core/discovery/filters.ts'
import { choicesOf, profileChoices, wantKidsChoices } from '#core/profile/choices.ts'
import type { ProfileField } from '#core/profile/field.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { heightOptions } from './height.ts'

/** The form's fields with their names in the profile, in the order in which they are sent. */
export const formFields = {
  NickName: 'nick_name',
  Gender: 'gender',
  Age: 'age',
  Ethnicity: 'ethnicity',
  Language: 'language',
  Height: 'height',
  Weight: 'weight',
  BodyType: 'body_type',
  RelationshipStatus: 'relationship_status',
  HasKids: 'has_kids',
  WantKids: 'want_kids',
  EducationLevel: 'education_level',
  Smoking: 'smoking',
  Drinking: 'drinking',
  Religion: 'religion',
  LookingFor: 'looking_for',
  Career: 'career',
  Bio: 'bio',
} as const satisfies Record<string, keyof OwnProfile>

export type FormField = keyof typeof formFields
export type ProfileForm = Record<FormField, string | number | boolean | null>

export const fieldNames = Object.keys(formFields) as FormField[]

const WITHOUT_TEXT: FormField[] = ['Age', 'Height', 'Weight', 'WantKids']
export const emptyForm = () =>
  Object.fromEntries(
    fieldNames.map(field => [field, WITHOUT_TEXT.includes(field) ? null : '']),
  ) as ProfileForm

interface ShownField extends ProfileField {
  field: FormField
  icon: string
}

const choice = (field: FormField, label: string, icon: string, values: readonly string[]): ShownField => ({
  field,
  label,
  icon,
  choices: choicesOf([...values]),
})

export const sections: { title: string; fields: ShownField[] }[] = [
  {
    title: 'Basic Info',
    fields: [
      { field: 'NickName', label: 'Nickname', icon: 'person', most: 100, placeholder: 'Your display name' },
      { field: 'Age', label: 'Age', icon: 'cake', range: [18, 120] },
      choice('Gender', 'Gender', 'person', profileChoices.gender),
      choice('LookingFor', 'Looking For', 'favorite', profileChoices.looking_for),
      { field: 'Career', label: 'Career', icon: 'work', most: 100, placeholder: 'Your profession' },
      choice('Language', 'Language', 'translate', filterChoices.languages),
      {
        field: 'Bio',
        label: 'About Me',
        icon: 'format_quote',
        most: 1000,
        placeholder: 'Tell others about yourself...',
        wide: true,
        rows: 4,
      },
    ],
  },
  {
    title: 'Physical',
    fields: [
      { field: 'Height', label: 'Height', icon: 'straighten', choices: heightOptions },
      { field: 'Weight', label: 'Weight (kg)', icon: 'monitor_weight', range: [30, 300], placeholder: '70' },
      choice('BodyType', 'Body Type', 'accessibility', profileChoices.body_type),
    ],
  },
  {
    title: 'Life Details',
    fields: [
      choice('RelationshipStatus', 'Relationship', 'group', profileChoices.relationship_status),
      choice('EducationLevel', 'Education', 'school', profileChoices.education_level),
      choice('HasKids', 'Has Kids', 'family_restroom', profileChoices.has_kids),
      { field: 'WantKids', label: 'Want Kids', icon: 'child_care', choices: wantKidsChoices },
      choice('Smoking', 'Smoking', 'smoking_rooms', profileChoices.smoking),
      choice('Drinking', 'Drinking', 'local_bar', profileChoices.drinking),
      choice('Religion', 'Religion', 'church', filterChoices.religions),
      choice('Ethnicity', 'Ethnicity', 'public', filterChoices.ethnicities),
    ],
  },
]
