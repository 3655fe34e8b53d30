const CM_PER_INCH = 2.54
const toCm = (feet: number, inches: number) => Math.round(CM_PER_INCH * (12 * feet + inches))

/** 4 feet to 7 feet 11 inches. */
export const heightOptions = [4, 5, 6, 7].flatMap(feet =>
  Array.from({ length: 12 }, (_, inches) => {
    const value = `${feet}'${inches}"`
    const cm = toCm(feet, inches)
    return { value, label: `${value} (${cm} cm)`, cm }
  }),
)

/** Rounded first, then divided: nobody is 5'12". */
export function inFeet(cm: unknown): string {
  if (!cm) return ''
  const inches = Math.round(Number(cm) / CM_PER_INCH)
  return `${Math.floor(inches / 12)}'${inches % 12}"`
}

/** Centimetres; null for no height, undefined for what isn't one. */
export function fromFeet(text: string): number | null | undefined {
  if (!text) return null
  const option = heightOptions.find(({ value }) => value === text)
  if (option) return option.cm
  const [, feet, inches] = text.match(/(\d+)'(\d+)"/) ?? []
  return feet && inches ? toCm(Number(feet), Number(inches)) : undefined
}
