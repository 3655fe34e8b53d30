/** Page pixels before the board is enlarged to fill its room. */
export const CELL = 20
export const NEXT_CSS_W = 56
export const NEXT_CSS_H = 132
export const HOLD_CSS_W = 56
export const HOLD_CSS_H = 44
