/*
 * Chooses the picture for a target and draws it. `drawTarget` takes the row of the current theme,
 * looks for the target's key in that row's own table, and falls back on the row's general picture.
 * All entries are functions of one shape, so another creature needs an entry and no new branch.
 */
import type { Surface } from '../../kit/paint.ts'
import type { Target } from '../targets.ts'
import type { ThemeKey } from '../themes.ts'
import { drawBird } from './birds.ts'
import {
  drawBass,
  drawBluegill,
  drawCatfish,
  drawClownfish,
  drawSalmon,
  drawShark,
  drawSturgeon,
  drawTrout,
  drawWalleye,
  drawWhale,
} from './fish.ts'
import { drawBall, drawEmojiTarget } from './glyphs.ts'
import { drawCamel, drawKangaroo, drawRabbit, drawRunner, drawScorpion, drawSnake } from './land.ts'
import { drawUFO } from './saucer.ts'
import { drawCrab, drawFish, drawOctopus } from './sea.ts'

type Draw = (surface: Surface, target: Target) => void

const drawBlueFish: Draw = (surface, target) =>
  drawFish(surface, target, '#4a9eda', '#1a5a8a', 'rgba(200, 240, 255, 0.55)')

/**
 * Both water themes point to this one table, so a change shows in both. A key has to equal
 * `target.type.e` exactly; a misspelt one raises no error and leaves the blue fish.
 */
const water: Record<string, Draw> = {
  shark: drawShark,
  walleye: drawWalleye,
  bluegill: drawBluegill,
  sturgeon: drawSturgeon,
  whale: drawWhale,
  salmon: drawSalmon,
  bass: drawBass,
  trout: drawTrout,
  clownfish: drawClownfish,
  catfish: drawCatfish,
  '🐙': (surface, target) => drawOctopus(surface, target, { body: '#e04878', fin: '#900030' }),
  '🦀': (surface, target) => drawCrab(surface, target, { body: '#e03818', fin: '#900808' }),
}

/** What each theme draws for a target's key, and for any other. */
const LOOKS: Record<ThemeKey, { any: Draw; own?: Record<string, Draw> }> = {
  birds: { any: drawBird },
  fish: { any: drawBlueFish, own: water },
  ocean: { any: drawBlueFish, own: water },
  ufo: { any: drawEmojiTarget, own: { '🛸': drawUFO } },
  balls: { any: drawBall },
  desert: {
    any: drawEmojiTarget,
    own: { '🦂': drawScorpion, '🐍': drawScorpion, '🦎': drawScorpion, '🐫': drawCamel },
  },
  snake: { any: drawSnake },
  rabbit: { any: drawRabbit },
  kangaroo: { any: drawEmojiTarget, own: { '🦘': drawKangaroo, '🐰': drawRabbit, '🐇': drawRabbit } },
  players: { any: drawRunner },
}

/** A target in the looks of the theme that shows now, wherever it comes from. */
export function drawTarget(surface: Surface, theme: ThemeKey, target: Target) {
  const { any, own } = LOOKS[theme]
  // A theme without a table and a key without an entry both give undefined, which `??` turns into
  // `any`: '🦀' is a crab in `ocean` but goes to `drawBird` in `birds`.
  const draw = own?.[target.type.e] ?? any
  draw(surface, target)
}
