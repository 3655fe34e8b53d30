/*
 * Gives both sides a colour and label, and health and shield colours.
 */
import type { Key } from './battle.ts'

export const HOST = '#06b6d4'
export const RIVAL = '#d9116a'
export const nameOf = (key: Key) => (key === 'host' ? 'YOU' : 'RIVAL')

export const HEALTH = '#4ade80'
export const SHIELD = '#67e8f9'
