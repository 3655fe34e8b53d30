interface PhoneFormat {
  name: string
  /** How many digits stand together. */
  groups: number[]
  placeholder: string
  /** The first group is an area, written in parentheses. */
  hasArea?: boolean
}

const american = { groups: [3, 3, 4], placeholder: '(123) 456-7890', hasArea: true }

/** Countries whose numbers can be confirmed, by the codes that the backend uses. */
export const PHONE_FORMATS: Record<string, PhoneFormat> = {
  US: { name: 'United States (+1)', ...american },
  CA: { name: 'Canada (+1)', ...american },
  UK: { name: 'United Kingdom (+44)', groups: [4, 3, 3], placeholder: '1234 567 890' },
  AU: { name: 'Australia (+61)', groups: [4, 5], placeholder: '1234 567 890' },
  DE: { name: 'Germany (+49)', groups: [3, 3, 5], placeholder: '123 456 78901' },
  FR: { name: 'France (+33)', groups: [2, 2, 2, 2, 1], placeholder: '12 34 56 78 9' },
  VN: { name: 'Vietnam (+84)', groups: [3, 3, 3], placeholder: '123 456 789' },
}

export const formatFor = (country: string): PhoneFormat =>
  Object.hasOwn(PHONE_FORMATS, country) ? PHONE_FORMATS[country]! : PHONE_FORMATS.US!

const longest = (country: string) => formatFor(country).groups.reduce((sum, size) => sum + size, 0)

/** The fewest and the most digits of a number there. */
export const lengthsFor = (country: string) => ({ min: longest(country) - 2, max: longest(country) })

export const getCleanPhoneNumber = (value: string): string => value.replace(/\D/g, '')

export function isValidPhoneLength(phone: string, country: string): boolean {
  const { min, max } = lengthsFor(country)
  const { length } = getCleanPhoneNumber(phone)
  return length >= min && length <= max
}

/** As people of that country write it, also while it is still short: "(123) 4". */
export function formatPhoneNumber(value: string, country: string): string {
  const { groups, hasArea } = formatFor(country)
  let rest = getCleanPhoneNumber(value)
  const parts: string[] = []
  for (const size of groups) {
    if (rest) parts.push(rest.slice(0, size))
    rest = rest.slice(size)
  }
  const [area, ...others] = parts
  return hasArea && others.length ? `(${area}) ${others.join('-')}` : parts.join(' ')
}

/** Where the caret stands when so many digits are before it. */
export function placeAfter(written: string, count: number): number {
  let place = 0
  for (let seen = 0; seen < count && place < written.length; place++) if (/\d/.test(written[place]!)) seen++
  return place
}
