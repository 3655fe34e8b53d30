/*
 * Makes the pieces of a falling celebration; the caller puts them on the page.
 */
import { element } from '../frame/dom.ts'

const COUNT = 20
const COLOURS = ['#ec1380', '#d9116a', '#ffd700', '#ffb3d9', '#ffffff']
const HEARTS = 0.6

const between = (least: number, most: number) => least + Math.random() * (most - least)

/** Hearts and dots that fall over a gift. */
export const burst = () =>
  Array.from({ length: COUNT }, (_, n) => {
    // Drawn for each piece, so about 12 of the 20 are hearts, but not exactly.
    const piece = Math.random() < HEARTS ? element('i', 'heart', '♥') : element('i', 'dot')
    // Colours go round in turn: 20 pieces and five colours make four of each.
    piece.style.color = COLOURS[n % COLOURS.length]!
    piece.style.left = `${between(5, 95)}%`
    piece.style.animationDelay = `${between(0, 2)}s`
    piece.style.animationDuration = `${between(1.5, 3)}s`
    return piece
  })
