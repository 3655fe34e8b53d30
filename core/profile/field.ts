import type { Choice } from './choices.ts'

/** How somebody is asked for a piece of their profile. */
export interface ProfileField {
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

/** What the input for a single line is told. */
export const inputOf = ({ label, placeholder = ' ', most, range }: ProfileField) =>
  ({
    label,
    placeholder,
    maxlength: most,
    type: range ? 'number' : 'text',
    inputmode: range && 'numeric',
    min: range?.[0],
    max: range?.[1],
    autocomplete: 'off',
  }) as const
