import { blur, figure } from './index.ts'
import { looksOf, picker, type Sitter, sceneOf } from './looks.ts'
import { settings } from './settings.ts'
import { Backdrop } from './soft.ts'

/** How large a head is, beside that of a drawn photo. */
const HEAD = 1.04
/** Parts of a turn at which somebody blinks. */
const BLINKS = [0.21, 0.64, 0.9]

/**
 * One moment of a person in front of their own phone, `turn` from 0 to 1: they sway a little, blink and talk, and are
 * back where they began.
 */
export function movingPortrait(sitter: Sitter, turn: number, isTalking: boolean): string {
  const looks = looksOf(sitter)
  const scene = sceneOf(sitter, looks, 1)
  const wave = (times: number, shift: number) => Math.sin((turn * times + shift) * 2 * Math.PI)
  const backdrop = new Backdrop()
  settings[scene.setting](backdrop, picker(sitter.seed * 17 + 1))
  const now = {
    ...scene,
    tilt: scene.tilt + 2.4 * wave(1, 0) + 1.1 * wave(3, 0.2),
    lean: scene.lean + 0.8 * wave(1, 0.1),
  }
  const drawn = figure({ ...looks, smile: isTalking ? 'laugh' : 'warm' }, now)
  // The room's chat covers the lower half.
  const size = HEAD / scene.scale
  const y = 262 - 306 * size + 3 * wave(2, 0.4)
  const isBlinking = BLINKS.some(blink => Math.abs(turn - blink) < 0.012)
  const shown = isBlinking
    ? drawn.replaceAll('rx="8" ry="10"', 'rx="9" ry="1.6"').replaceAll('r="2.8" fill="#fff"', 'r="0"')
    : drawn
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="75 0 450 800" width="360" height="640">
<defs>${blur('fuzz', 5, 10)}${blur('blush', 8, 40)}</defs>${backdrop.image()}
<g transform="translate(${scene.x} ${y.toFixed(1)}) scale(${size.toFixed(3)})">${shown}</g></svg>`
}
