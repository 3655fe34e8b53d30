import { Group, Mesh } from 'three'
import { TILE } from '../road.ts'
import { LETTER_HIGH, letterShape } from './letters.ts'
import { dark, painted } from './materials.ts'
import { shade } from './melt.ts'

const WORDS = ['VOZER', 'OROVEVAV'] as const
export const SIGN_WIDE = WORDS[1].length * TILE
const DIP = 16
const DIP_MS = 420

/** The game's name stands in the grass; its letters are as wide as a tile and give way under a chicken. */
export function makeSign() {
  const root = new Group()
  const shadow = shade(72, 24, LETTER_HIGH)
  const [upper, lower] = WORDS.map(word =>
    [...word].map((name, n) => {
      const letter = new Mesh(letterShape(name), painted)
      letter.position.x = (n - (word.length - 1) / 2) * TILE
      root.add(letter)
      return { letter, pressed: 0 }
    }),
  )
  const shades = lower!.map(({ letter }) => {
    const lying = new Mesh(shadow, dark)
    lying.position.copy(letter.position)
    root.add(lying)
    return lying
  })
  const letterAt = (x: number) => lower!.find(({ letter }) => Math.abs(letter.position.x - x) < TILE / 2)
  return {
    root,
    /** The lower word stands at `y`, the upper one so far behind it. */
    put(y: number, behind: number) {
      for (const { letter } of upper!) letter.position.y = y + behind
      for (const { letter } of lower!) letter.position.y = y
      for (const lying of shades) lying.position.set(lying.position.x, y, 6.5)
    },
    /** How high a chicken stands there; the ground is 0. */
    heightAt(x: number) {
      const under = letterAt(x)
      return under ? LETTER_HIGH + under.letter.position.z : 0
    },
    press(x: number) {
      const hit = letterAt(x)
      if (hit) hit.pressed = DIP_MS
    },
    step(ms: number) {
      for (const hit of lower!) {
        hit.pressed = Math.max(0, hit.pressed - ms)
        hit.letter.position.z = -DIP * Math.sin(Math.PI * (hit.pressed / DIP_MS) ** 2)
      }
    },
  }
}
