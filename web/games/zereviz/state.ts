import { newGroup } from './group.ts'
import { newMatch } from './messages.ts'

export type Mode = 'online' | 'practice' | 'passplay'

/** All that the page knows of its game. It is filled anew, never replaced. */
export const sfState = { mode: 'practice' as Mode, ...newMatch(), ...newGroup() }
