/** The value is what is sent; two options may share one. */
export interface Option {
  value: string
  /**
   * Tells options with the same value apart.
   */
  label: string
}

/**
 * The order counts: fillIn searches from the top, so a profile with 'Other' is shown as
 * 'Non-binary'.
 */
export const genders: Option[] = [
  { value: 'Male', label: 'Man' },
  { value: 'Female', label: 'Woman' },
  { value: 'Other', label: 'Non-binary' },
  { value: 'Other', label: 'Other' },
]
export const wishes: Option[] = [
  { value: 'Long-term relationship', label: 'Long-term' },
  { value: 'Short-term fun', label: 'Short-term' },
  { value: 'Friendship', label: 'Friendship' },
]
/**
 * 'Both' and 'Everyone' are sent as different values.
 */
export const interests: Option[] = [
  { value: 'Female', label: 'Women' },
  { value: 'Male', label: 'Men' },
  { value: 'Both', label: 'Both' },
  { value: 'Everyone', label: 'Everyone' },
]
