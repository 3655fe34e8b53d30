/** One thing that can be done, in a menu. */
export interface Action {
  label: string
  icon?: string
  /** It harms or ends something. */
  danger?: boolean
  disabled?: boolean
  /** It is a switch. */
  isOn?: boolean
  press: () => unknown
}
