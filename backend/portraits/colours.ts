/** Base and shade of every skin. */
export const SKINS: [base: string, shade: string][] = [
  ['#F8DCC9', '#E9B79D'],
  ['#F1CBAF', '#DDA483'],
  ['#E8B893', '#CF9068'],
  ['#DAA177', '#BC7C52'],
  ['#C58A5E', '#A2683F'],
  ['#A96F45', '#86512D'],
  ['#8C5836', '#693C20'],
  ['#70442A', '#502C18'],
  ['#623C2A', '#422518'],
]

export const HAIR = {
  black: '#241B20',
  espresso: '#372522',
  brown: '#513427',
  chestnut: '#74432C',
  copper: '#A8542E',
  honey: '#B98549',
  blond: '#D6B074',
  iron: '#8E8788',
  silver: '#C9C3C1',
  white: '#E9E4DF',
}

export const CLOTHES = [
  '#F0E8DB',
  '#D8C4A4',
  '#D69A42',
  '#C2694A',
  '#D9698F',
  '#A32C5C',
  '#5C2C4C',
  '#2B2862',
  '#557A9E',
  '#A9C6DA',
  '#93A98F',
  '#33604F',
  '#38343F',
  '#FAF7F3',
]

/**
 * Reads fixed positions, so a colour needs a hash and six digits: '#F8DCC9' gives 248, 220 and
 * 201, while a three-digit colour would end in NaN.
 */
export const parts = (colour: string) => [1, 3, 5].map(at => Number.parseInt(colour.slice(at, at + 2), 16))

/** A colour between two others: 0 is the first, 1 the second. */
export const mix = (from: string, to: string, share: number): string => {
  // Every part is padded to two digits, since 5 written as '5' would shift the digits after it. A
  // share outside 0 to 1 can leave the range of a byte.
  const end = parts(to)
  return `#${parts(from)
    .map((part, i) =>
      Math.round(part + (end[i]! - part) * share)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`
}
/**
 * Goes towards a dark plum, not black, so shadows stay warm; a share of 1 gives exactly that plum,
 * and black itself would come out lighter.
 */
export const darker = (colour: string, share: number) => mix(colour, '#2A1420', share)
export const lighter = (colour: string, share: number) => mix(colour, '#FFF6EA', share)

/** How far apart two colours look, roughly: 0 to about 440. */
export const distance = (a: string, b: string) => {
  const other = parts(b)
  return Math.hypot(...parts(a).map((part, i) => part - other[i]!))
}
