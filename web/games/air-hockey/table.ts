import { clamp } from '../kit/numbers.ts'

/** The table in units of its own. Each player sees themselves at the bottom. */
export const TABLE_W = 600
export const TABLE_H = 900
export const HALF_Y = TABLE_H / 2

/** The open stretch of each short edge. */
export const GOAL_W = 200
export const GOAL_X1 = (TABLE_W - GOAL_W) / 2
export const GOAL_X2 = GOAL_X1 + GOAL_W

export const PUCK_R = 20
export const PADDLE_R = 38

export interface Place {
  x: number
  y: number
}

export const inMouth = (x: number) => x > GOAL_X1 && x < GOAL_X2

/** A paddle never leaves its half: its rim can touch the centre line. */
const paddleX = (x: number) => clamp(x, PADDLE_R, TABLE_W - PADDLE_R)
export const inOwnHalf = ({ x, y }: Place): Place => ({
  x: paddleX(x),
  y: clamp(y, HALF_Y + PADDLE_R, TABLE_H - PADDLE_R),
})
export const inRivalHalf = ({ x, y }: Place): Place => ({
  x: paddleX(x),
  y: clamp(y, PADDLE_R, HALF_Y - PADDLE_R),
})
