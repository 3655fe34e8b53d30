import { byId } from '../kit/dom.ts'
import { H, W } from './terrain.ts'

/** Where the field lies on a surface, in its pixels: sky, ground and hills go on to the surface's edges. */
export interface View {
  x: number
  y: number
  /** Pixels of a unit of the field. */
  scale: number
  width: number
  height: number
  /** Down to here, bars cover the sky. */
  top: number
  /** Where the moon hangs, if not in the usual place. */
  moon?: Disc
}
export interface Disc {
  x: number
  y: number
  r: number
}

/** Of the field's height, so much must be seen: above it is sky only. */
const SHOWN = 430

/** The style sheet stretches the element `room` over what bars and buttons leave free. */
export function fieldView(): View {
  const room = byId('room').getBoundingClientRect()
  const scale = Math.max(0.1, Math.min(room.width / W, room.height / SHOWN))
  return {
    x: room.x + (room.width - W * scale) / 2,
    y: room.bottom - H * scale,
    scale,
    width: innerWidth,
    height: innerHeight,
    top: room.y,
  }
}

/** A size of the field that is at least so many pixels on the surface: a phone shows a field of the width of a hand. */
export const least = ({ scale }: View, size: number, pixels: number) => Math.max(size, pixels / scale)
