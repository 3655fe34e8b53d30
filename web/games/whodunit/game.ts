import { newState } from './state.ts'

/** The one game of this page. */
export const state = newState()
