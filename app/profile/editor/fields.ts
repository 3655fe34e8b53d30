import type { OwnProfile } from '#core/records/profile.ts'

export interface Choice {
  value: string
  label: string
}
interface Field {
  name: keyof OwnProfile
  label: string
  placeholder?: string
  /** Characters. */
  most?: number
  /** Makes it a number. What lies outside is the service's to refuse. */
  range?: [min: number, max: number]
  choices?: Choice[]
  /** Has a row of its own. */
  wide?: boolean
  /** Lines: makes it a text of several. */
  rows?: number
}

const choice = (name: keyof OwnProfile, label: string, ...values: string[]): Field => ({
  name,
  label,
  choices: values.map(value => ({ value, label: value })),
})

/** What somebody can say about themselves, in the order of the editor. */
export const sections: { title: string; fields: Field[] }[] = [
  {
    title: 'Basic Info',
    fields: [
      { name: 'nick_name', label: 'Nickname', most: 100, placeholder: 'Your display name', wide: true },
      { name: 'age', label: 'Age', range: [18, 120] },
      choice('gender', 'Gender', 'Male', 'Female', 'Non-binary', 'Other'),
      {
        name: 'bio',
        label: 'About Me',
        most: 1000,
        placeholder: 'Tell others about yourself...',
        wide: true,
        rows: 3,
      },
      choice('looking_for', 'Looking For', 'Serious', 'Casual', 'Marriage', 'Friendship', 'Networking'),
      { name: 'career', label: 'Career', most: 100, placeholder: 'Your profession' },
    ],
  },
  {
    title: 'Physical',
    fields: [
      { name: 'height', label: 'Height (cm)', range: [100, 250], placeholder: '170' },
      { name: 'weight', label: 'Weight (kg)', range: [30, 300], placeholder: '70' },
      { name: 'ethnicity', label: 'Ethnicity', most: 50, placeholder: 'Optional' },
      choice('body_type', 'Body Type', 'Slim', 'Athletic', 'Average', 'Curvy', 'Muscular', 'Plus-size'),
    ],
  },
  {
    title: 'Life Details',
    fields: [
      choice(
        'relationship_status',
        'Relationship',
        ...['Single', 'Divorced', 'Widowed', 'Separated', "It's Complicated"],
      ),
      choice(
        'education_level',
        'Education',
        ...['High School', 'College', 'Bachelor', 'Master', 'Doctorate', 'Other'],
      ),
      choice('has_kids', 'Has Kids', 'No', 'Yes', 'Prefer not to say'),
      {
        name: 'want_kids',
        label: 'Want Kids',
        choices: [
          { value: 'true', label: 'Yes' },
          { value: 'false', label: 'No' },
        ],
      },
      choice('smoking', 'Smoking', 'Never', 'Occasionally', 'Regularly'),
      choice('drinking', 'Drinking', 'Never', 'Socially', 'Occasionally', 'Regularly'),
      { name: 'religion', label: 'Religion', most: 50, placeholder: 'Optional' },
      { name: 'language', label: 'Language', most: 50, placeholder: 'English' },
    ],
  },
]

/** Somebody may have chosen elsewhere what isn't offered here: that stays one of the choices. */
export const choicesWith = (choices: Choice[], stored = ''): Choice[] => [
  { value: '', label: 'Select' },
  ...choices,
  ...(stored && !choices.some(({ value }) => value === stored) ? [{ value: stored, label: stored }] : []),
]
