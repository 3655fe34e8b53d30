import type { GameId } from '#core/records/games.ts'

/**
 * What a game is called and where it is offered: lists differ in names, signs and order on purpose. Its address stands
 * in `pages.ts`, which every page of the site carries, and what only the catalog shows in `table.ts`.
 */
interface Game {
  name: string
  /** Stands where there is only room for a game's id, and in conversations. */
  label: string
  emoji: string
  /** In the app's lobby, with the colours of its tile. */
  lobby: readonly [name: string, emoji: string, from: string, to: string]
  /** People nearby can be invited to it, under this sign. */
  findMe: string | false
  /** Its place among the games that a conversation offers. */
  chat: number | false
}

/** Every game that is offered. Lists without an order of their own keep this one, and it decides where popularity ties. */
export const games: Readonly<Record<GameId, Game>> = {
  'add-up': {
    name: 'Add Up',
    label: 'Add Up',
    emoji: '🔢',
    lobby: ['Add Up', '🔢', '#fed7aa', '#ea580c'],
    findMe: '🔢',
    chat: false,
  },
  'sling-arrow': {
    name: 'Sling Arrow',
    label: 'Sling Arrow',
    emoji: '🎯',
    lobby: ['Sling Arrow', '🏹', '#f97316', '#c2410c'],
    findMe: '🎯',
    chat: false,
  },
  'busy-lanes': {
    name: 'Vozer Orovevav',
    label: 'Busy Lanes',
    emoji: '🐔',
    lobby: ['Vozer Orovevav', '🐔', '#86efac', '#16a34a'],
    findMe: '🐔',
    chat: false,
  },
  'pellet-maze': {
    name: 'Revode Vidiz',
    label: 'Pellet Maze',
    emoji: '👾',
    lobby: ['Revode Vidiz', '👾', '#ec1380', '#4c1d95'],
    findMe: '👾',
    chat: 3,
  },
  'duck-shoot': {
    name: 'Duck Shoot',
    label: 'Duck Shoot',
    emoji: '🦆',
    lobby: ['Duck Shoot', '🦆', '#86efac', '#15803d'],
    findMe: '🦆',
    chat: false,
  },
  'tap-duel': {
    name: 'Tap Duel',
    label: 'Tap Duel',
    emoji: '⚡',
    lobby: ['Tap Duel', '⚡', '#fbbf24', '#d97706'],
    findMe: '⚡',
    chat: 4,
  },
  'tap-race': {
    name: 'Tap Race',
    label: 'Tap Race',
    emoji: '🏁',
    lobby: ['Tap Race', '🏃', '#34d399', '#059669'],
    findMe: '🏁',
    chat: 5,
  },
  zereviz: {
    name: 'Zereviz',
    label: 'Zereviz',
    emoji: '🕵️',
    lobby: ['Zereviz', '🕵️', '#64748b', '#334155'],
    findMe: '🕵️',
    chat: false,
  },
  whodunit: {
    name: 'Whodunit',
    label: 'Whodunit',
    emoji: '🔍',
    lobby: ['Whodunit', '🔍', '#ec1380', '#3a1a28'],
    findMe: '🔍',
    chat: false,
  },
  'mirror-match': {
    name: 'Mirror Match',
    label: 'Mirror Match',
    emoji: '🪞',
    lobby: ['Mirror Match', '🪞', '#e879f9', '#9333ea'],
    findMe: '🪞',
    chat: 6,
  },
  'fruit-slash': {
    name: 'Fruit Slash',
    label: 'Fruit Slash',
    emoji: '🍉',
    lobby: ['Fruit Slash', '🍉', '#fb923c', '#dc2626'],
    findMe: '🍉',
    chat: false,
  },
  racer: {
    name: 'Neon Rush',
    label: 'Neon Rush',
    emoji: '🏎️',
    lobby: ['Racer', '🏎️', '#fbbf24', '#dc2626'],
    findMe: '🏎️',
    chat: false,
  },
  lines: {
    name: 'Duvove Dodivo',
    label: 'Duvove Dodivo',
    emoji: '🟪',
    lobby: ['Duvove Dodivo', '🧱', '#ec1380', '#d9116a'],
    findMe: '🟪',
    chat: 2,
  },
  'mini-golf': {
    name: 'Glow Golf',
    label: 'Glow Golf',
    emoji: '⛳',
    lobby: ['Glow Golf', '⛳', '#ec1380', '#34d399'],
    findMe: '⛳',
    chat: false,
  },
  snake: {
    name: 'Riduv Adedo',
    label: 'Riduv Adedo',
    emoji: '🐍',
    lobby: ['Riduv Adedo', '🐍', '#10b981', '#c084fc'],
    findMe: '🐍',
    chat: false,
  },
  'air-hockey': {
    name: 'Air Hockey',
    label: 'Air Hockey',
    emoji: '🏒',
    lobby: ['Air Hockey', '🏒', '#93c5fd', '#3b82f6'],
    findMe: '🏒',
    chat: 1,
  },
  artillery: {
    name: 'Artillery Duel',
    label: 'Artillery Duel',
    emoji: '🎯',
    lobby: ['Artillery Duel', '💣', '#94a3b8', '#475569'],
    findMe: '🎯',
    chat: 7,
  },
  radevado: {
    name: 'Radevado',
    label: 'Radevado',
    emoji: '🦜',
    lobby: ['Radevado', '🦜', '#ec1380', '#22d3ee'],
    findMe: '🐦',
    chat: false,
  },
}

export const gameIds = Object.keys(games) as GameId[]
