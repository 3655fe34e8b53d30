/** Countries whose numbers can be confirmed, by the codes that the backend uses. */
export const countries = [
  { code: 'US', dial: '+1', name: 'United States', flag: '🇺🇸' },
  { code: 'UK', dial: '+44', name: 'United Kingdom', flag: '🇬🇧' },
  { code: 'CA', dial: '+1', name: 'Canada', flag: '🇨🇦' },
  { code: 'AU', dial: '+61', name: 'Australia', flag: '🇦🇺' },
  { code: 'DE', dial: '+49', name: 'Germany', flag: '🇩🇪' },
  { code: 'FR', dial: '+33', name: 'France', flag: '🇫🇷' },
  { code: 'VN', dial: '+84', name: 'Vietnam', flag: '🇻🇳' },
] as const
export type Country = (typeof countries)[number]

/** The national number in what was typed or filled in. */
export function digitsFrom(text: string, { dial }: Country): string {
  const typed = text.replace(/[^\d+]/g, '')
  // Phones like to fill in the whole international number, some with the 0 that is dialled at home: +44 (0)79 …
  const national = typed.startsWith(dial) ? typed.slice(dial.length).replace(/^0/, '') : typed
  const digits = national.replace(/\D/g, '')
  return dial === '+1' ? digits.replace(/^1(?=\d{10})/, '').slice(0, 10) : digits.slice(0, 15)
}

/** As people of that country write it, also while it is still short: "(555) 123-4567". */
export function formatNumber(digits: string, dial: string): string {
  if (dial !== '+1' || digits.length <= 3) return digits
  const [area, first, second] = [digits.slice(0, 3), digits.slice(3, 6), digits.slice(6)]
  return `(${area}) ${first}${second && `-${second}`}`
}
