/*
 * Moves snakes by one step of time. applyHostInput leaves a target angle and a wish to boost on
 * the own snake; stepSnake reads both from whatever snake it gets, turns it, sets the head and
 * lets the body trail behind. A boost is paid for with length, part of which returns to the arena
 * as pellets at the tail.
 */
import { clamp } from '../kit/numbers.ts'
import type { Arena } from './arena.ts'
import { dropPellet } from './food.ts'
import { SEG_PER_LENGTH, type Snake } from './snake.ts'

/** Units a second. */
const SNAKE_SPEED = 150
const BOOST_SPEED = 275
/** Radians a second. */
const TURN_RATE = 4.4
/** Boosting needs more than this. */
const MIN_BOOST_LENGTH = 13
/** A unit of length pays for so many seconds. */
const BOOST_DRAIN_SEC = 0.45
const MOST_TRAIL = 300

/**
 * The shorter way round, between -π and π: from 3 to -3 it is about 0.28, not -6.
 */
const diffAngle = (from: number, to: number) => Math.atan2(Math.sin(to - from), Math.cos(to - from))

const mayBoost = (snake: Snake) => snake.length > MIN_BOOST_LENGTH

export function applyHostInput({ host, input, happens }: Arena) {
  if (!host?.alive) return
  if (input.turn) host.targetAngle = host.angle + 0.5 * input.turn
  else if (input.angle !== null) host.targetAngle = input.angle
  const wanted = input.boost && mayBoost(host)
  if (wanted && !host.boosting) happens.boosted?.()
  host.boosting = wanted
}

export function stepSnake(arena: Arena, snake: Snake, dt: number) {
  const turn = TURN_RATE * dt
  snake.angle += clamp(diffAngle(snake.angle, snake.targetAngle), -turn, turn)
  const boosts = snake.boosting && mayBoost(snake)
  const way = (boosts ? BOOST_SPEED : SNAKE_SPEED) * dt
  snake.head = {
    x: snake.head.x + way * Math.cos(snake.angle),
    y: snake.head.y + way * Math.sin(snake.angle),
  }
  // Has to come before the trimming below: a unit of length spent here shortens the body in the
  // same step.
  if (boosts) burnLength(arena, snake, dt)
  else snake.boostDrain = 0
  snake.segments.unshift({ ...snake.head })
  // A body gains one point a step until it has SEG_PER_LENGTH for each unit of length; then the
  // oldest fall off.
  snake.segments.length = Math.min(snake.segments.length, SEG_PER_LENGTH * snake.length)
}

function burnLength(arena: Arena, snake: Snake, dt: number) {
  const { particles, random } = arena
  const tail = snake.segments.at(-1)!
  snake.boostDrain += dt
  if (snake.boostDrain >= BOOST_DRAIN_SEC) {
    snake.boostDrain = 0
    snake.length--
    dropPellet(arena, tail, snake.colorA)
  }
  if (particles.length >= MOST_TRAIL || random() >= 0.6) return
  const drift = () => 30 * random() - 15
  const spark = { vx: drift(), vy: drift(), life: 0.35, maxLife: 0.35, r: 2.2, color: snake.colorA }
  particles.push({ ...tail, ...spark })
}
