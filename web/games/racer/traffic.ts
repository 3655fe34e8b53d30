import type { Track } from './track.ts'
import { LANE_GAP, LANES, MAX_SPEED, SEG_LEN, TRAFFIC_COUNT } from './tuning.ts'

/** It keeps its lane and its speed. */
export interface TrafficCar {
  z: number
  offset: number
  speed: number
  color: string
}

export const TRAFFIC_COLORS = ['#22d3ee', '#facc15', '#a78bfa', '#fb923c', '#60a5fa', '#4ade80']

/** Lane, speed and colour, in this order. */
export const makeCar = (z: number, random: () => number): TrafficCar => ({
  z,
  offset: (Math.floor(random() * LANES) - 1) * LANE_GAP,
  speed: MAX_SPEED * (0.42 + random() * 0.22),
  color: TRAFFIC_COLORS[Math.floor(random() * TRAFFIC_COLORS.length)]!,
})

export const buildTraffic = ({ trackLength }: Track, rng: () => number): TrafficCar[] =>
  Array.from({ length: TRAFFIC_COUNT }, (_, i) =>
    makeCar(((i + 1) * trackLength) / (TRAFFIC_COUNT + 1) + rng() * SEG_LEN * 8, rng),
  )

/** Heights of the two ranges, as shares of the highest peak. */
export interface Mountains {
  far: number[]
  near: number[]
}
export const buildMountains = (rng: () => number): Mountains => ({
  far: Array.from({ length: 25 }, () => 0.25 + rng() * 0.75),
  near: Array.from({ length: 17 }, () => 0.2 + rng() * 0.8),
})
