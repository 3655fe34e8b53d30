import type { Person } from '../world.ts'
import { demo } from './demo.ts'
import { person } from './person.ts'

/** The people that a fresh backend knows. */
export const people = (now: number): Person[] => demo.map(sample => person(sample, now))
