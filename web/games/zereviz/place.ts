import { world } from '../kit/world.ts'
import { drawPlayDesk } from './desk.ts'

/** The desk behind the cards. */
export const place = world(drawPlayDesk)
