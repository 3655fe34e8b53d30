/*
 * Turns a catalogue entry into the smaller tile that a person picks a game from, with a short tag
 * about the challenge.
 */
import type { GameCatalogEntry } from '#core/globals/games.ts'
import type { GameId } from '#core/records/games.ts'

/** A game as something to choose. */
export interface GameTile {
  id: GameId
  name: string
  emoji: string
  iconSvg?: string
  /** Background. */
  grad?: string
  tag?: string
}

/** What a challenge in the game is about. */
const tags: Partial<Record<GameId, string>> = {
  'tap-duel': 'Reflex race',
  'air-hockey': 'First to 7',
  'pellet-maze': 'Ghost chase',
  'tap-race': 'Speed tap',
  'mirror-match': 'Memory duel',
  lines: 'Line battle',
  artillery: 'Aim & fire',
  'add-up': 'Tile race',
  'busy-lanes': 'Farthest run',
  'duck-shoot': 'Sharpshooter',
  'fruit-slash': 'Score rush',
  'mini-golf': '18 neon holes',
  racer: 'Speed sprint',
  'sling-arrow': 'Trick shots',
  snake: 'Last snake standing',
  zereviz: 'Bluff duel',
  radevado: 'Outfly them',
}

/**
 * The tag from the list above wins, then the tagline, then the category: lines is 'Line battle'
 * whatever its tagline says. A missing icon becomes an empty string, so iconSvg is a string in the
 * result, though GameTile leaves it optional.
 */
export const tileOf = ({ id, name, emoji, iconSvg, gradient, tagline, category }: GameCatalogEntry) =>
  ({
    id,
    name,
    emoji,
    iconSvg: iconSvg || '',
    grad: gradient,
    tag: tags[id] || tagline || category,
  }) satisfies GameTile
