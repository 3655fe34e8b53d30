import { clamp } from '../kit/numbers.ts'
import type { Field } from './field.ts'
import { lcfg } from './levels.ts'
import { type TargetType, THEMES } from './themes.ts'

export interface Target {
  x: number
  y: number
  /** Pixels a step; its sign is the way it faces. */
  vx: number
  r: number
  type: TargetType
  alive: boolean
  /** Its own clock: two of a kind never move alike. */
  t: number
  wobble: number
}

/** Sides that targets turn back from. */
const MARGIN = 8

type Band = readonly [highest: number, lowest: number]
const band = (highest: number, lowest: number): Band => [highest, Math.max(highest, lowest)]

/** The heights between which a target of this size stays. */
function roomFor({ height, theme, top }: Field, r: number): Band {
  const { wl } = THEMES[theme]
  // On a low screen the water is shallower than a large fish: it keeps to the surface.
  return wl ? band(wl * height + r, 0.62 * height - r) : band(Math.max(0.04 * height, top + r), 0.54 * height)
}
/** The heights at which it appears. */
function birthplace(field: Field, r: number): Band {
  const { wl } = THEMES[field.theme]
  const [highest, lowest] = roomFor(field, r)
  const [from, to] = wl ? [highest + 10, 0.6] : [Math.max(highest, 0.05 * field.height), 0.5]
  return band(Math.min(from, lowest), Math.min(to * field.height, lowest))
}

/** A fresh target; `edge` is the part of the width that stays free on either side. */
function newTarget(field: Field, edge: number): Target {
  const { width, random } = field
  const { spd, wob } = lcfg(field.level)
  const { tgts } = THEMES[field.theme]
  const type = tgts[Math.floor(random() * tgts.length)]!
  const [highest, lowest] = birthplace(field, type.r)
  return {
    x: width * (edge + (1 - 2 * edge) * random()),
    y: highest + (lowest - highest) * random(),
    vx: (random() < 0.5 ? -1 : 1) * (0.5 + 0.8 * random()) * type.spd * (spd / 3),
    r: type.r,
    type,
    alive: true,
    t: 100 * random(),
    wobble: type.wob * (wob / 3),
  }
}

/** Replaces all targets: a level begins, or another theme. */
export function spawnTargets(field: Field) {
  field.targets = Array.from({ length: field.targetCount }, () => newTarget(field, 0.08))
}
/** Another one for each that was hit. */
export function refillTargets(field: Field) {
  field.targets = field.targets.filter(({ alive }) => alive)
  while (field.targets.length < field.targetCount) field.targets.push(newTarget(field, 0.05))
}

export function moveTarget(field: Field, target: Target) {
  const { r } = target
  target.t += 0.02
  target.x += target.vx
  target.y = clamp(target.y + Math.sin(target.t) * target.wobble, ...roomFor(field, r))
  if (target.x - r < MARGIN) {
    target.x = MARGIN + r
    target.vx = Math.abs(target.vx)
  }
  if (target.x + r > field.width - MARGIN) {
    target.x = field.width - MARGIN - r
    target.vx = -Math.abs(target.vx)
  }
}
