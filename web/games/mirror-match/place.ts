import { world } from '../kit/world.ts'
import { drawBooth } from './booth.ts'

/** The booth around the mirror. It brightens with every match, and stays bright behind the last result. */
export const booth = world(drawBooth)
