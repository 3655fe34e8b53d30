import type { Person } from '../world.ts'
import { crowd } from './crowd.ts'
import { demo } from './demo.ts'
import { isOutNow } from './kept-out.ts'
import { person } from './person.ts'

/** The people that a fresh backend knows. */
export const people = (now: number): Person[] =>
  [...demo, ...crowd].map(sample => ({ ...person(sample, now), isAway: isOutNow(sample.nickname) }))
