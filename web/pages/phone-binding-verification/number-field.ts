import { formatPhoneNumber, getCleanPhoneNumber, placeAfter } from '#web/registration/phone-formats.ts'

const MOVES = [
  'Backspace',
  'Tab',
  'Enter',
  'Escape',
  'Delete',
  'ArrowLeft',
  'ArrowRight',
  'ArrowUp',
  'ArrowDown',
]

/** Whether a key does anything in a number's field. Whatever gets there otherwise is cleaned afterwards. */
export function letsThrough({ key, ctrlKey, metaKey, isComposing }: KeyboardEvent): boolean {
  // Phones' keyboards don't say what they type.
  if (isComposing || key === 'Unidentified' || key === 'Process') return true
  // Macs copy and paste with the other key.
  if (ctrlKey || metaKey) return /^[acvx]$/i.test(key)
  return MOVES.includes(key) || /^\d$/.test(key)
}

/** Writes what stands in the field as people of that country do, the caret after the digits that it stood after. */
export function formatWhileTyping(target: EventTarget | null, country: string): string {
  const field = target as HTMLInputElement
  const before = getCleanPhoneNumber(field.value.slice(0, field.selectionStart ?? undefined)).length
  field.value = formatPhoneNumber(field.value, country)
  const caret = placeAfter(field.value, before)
  field.setSelectionRange(caret, caret)
  return field.value
}
