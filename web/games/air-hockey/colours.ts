/** The two sides of the table. */
export const MAGENTA = '#ec1380'
export const CYAN = '#22d3ee'
export const TABLE_COLOR = '#150a13'
export const PUCK_COLOR = '#ffffff'

/** In a duel a colour names the same person on both phones; alone the own one is magenta. */
export const colours = { own: MAGENTA, rival: CYAN }

/** The own colour, as deep as the white figures on it in a match's strip need it. */
const DEEP = { [MAGENTA]: '#d9116a', [CYAN]: '#0e7f9c' }

export function colourSides(own: typeof MAGENTA | typeof CYAN) {
  Object.assign(colours, { own, rival: own === MAGENTA ? CYAN : MAGENTA })
  const style = document.documentElement.style
  style.setProperty('--own', colours.own)
  style.setProperty('--rival', colours.rival)
  style.setProperty('--game-light', DEEP[own]!)
}
