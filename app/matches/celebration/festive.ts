import { themes, tierColours } from '#core/look/tokens.ts'

const { light, dark } = themes
const colours = [
  light.shape,
  dark.pink,
  dark.warn,
  dark.good,
  tierColours.established,
  tierColours.building,
  light.surface,
]

/** Pieces of paper that fall once. Their places only look like chance. */
export const confetti = Array.from({ length: 28 }, (_, index) => {
  const n = index + 1
  const size = 6 + ((n * 3) % 8)
  return {
    left: `${(n * 37) % 100}%`,
    top: `${-size}px`,
    width: `${size}px`,
    height: `${size / 2}px`,
    background: colours[n % colours.length],
    animationDelay: `${(n * 0.13) % 1.5}s`,
    animationDuration: `${2.5 + ((n * 0.17) % 2)}s`,
  }
})

/** Hearts around a match: left and top in percent of the screen, size in pixels. */
export const hearts = [
  [5, 11, 26],
  [46, 5, 16],
  [80, 8, 19],
  [63, 14, 21],
  [87, 28, 29],
  [3, 37, 17],
  [93, 49, 16],
  [5, 64, 31],
  [85, 65, 23],
  [6, 79, 16],
  [25, 89, 21],
  [68, 87, 18],
].map(([left, top, size], n) => ({
  left: `${left}%`,
  top: `${top}%`,
  fontSize: `${size}px`,
  animationDelay: `${-n * 0.7}s`,
}))

const between = (low: number, high: number) => low + Math.random() * (high - low)
/** The same for the answer to one's own like, wherever they fall. */
export const scattered = Array.from({ length: 12 }, () => ({
  left: `${between(0, 100)}%`,
  top: `${between(0, 100)}%`,
  fontSize: `${between(16, 36)}px`,
  opacity: `${between(0.3, 0.8)}`,
  animationDelay: `${between(0, 2)}s`,
  animationDuration: `${between(2, 5)}s`,
}))
