export interface Choice {
  value: string
  label: string
}

/** What somebody can choose to say about themselves. The rest is free text. */
export const profileChoices = {
  gender: ['Male', 'Female', 'Non-binary', 'Other'],
  looking_for: ['Serious', 'Casual', 'Marriage', 'Friendship', 'Networking'],
  body_type: ['Slim', 'Athletic', 'Average', 'Curvy', 'Muscular', 'Plus-size'],
  relationship_status: ['Single', 'Divorced', 'Widowed', 'Separated', "It's Complicated"],
  education_level: ['High School', 'College', 'Bachelor', 'Master', 'Doctorate', 'Other'],
  has_kids: ['No', 'Yes', 'Prefer not to say'],
  smoking: ['Never', 'Occasionally', 'Regularly'],
  drinking: ['Never', 'Socially', 'Occasionally', 'Regularly'],
}

export const wantKidsChoices: Choice[] = [
  { value: 'true', label: 'Yes' },
  { value: 'false', label: 'No' },
]

export const choicesOf = (values: string[]): Choice[] => values.map(value => ({ value, label: value }))

/** Somebody may have chosen elsewhere what isn't offered here: that stays one of the choices. */
export const choicesWith = (choices: Choice[], stored = ''): Choice[] => [
  { value: '', label: 'Select' },
  ...choices,
  ...(stored && !choices.some(({ value }) => value === stored) ? [{ value: stored, label: stored }] : []),
]
