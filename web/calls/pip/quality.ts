/*
 * Rates a call's connection and shows the rating on the bubble's dot. `followQuality` reads the
 * peer's stats every three seconds, `qualityOf` turns them into one of three words, and
 * `showQuality` puts that word on the dot. Whoever starts following has to call the returned
 * function when the call ends.
 */
import type { PipConfig } from '#core/globals/web-calls.ts'
import { byId } from './markup.ts'

const qualities = ['good', 'fair', 'poor'] as const
type Quality = (typeof qualities)[number]
/** Milliseconds. */
const EVERY = 3000

export function showQuality(given?: string) {
  const quality = qualities.find(known => known === given) ?? 'good'
  const dot = byId('pip-quality-dot')
  if (!dot) return
  for (const known of qualities) dot.classList.toggle(`pip-quality-${known}`, known === quality)
  dot.title = `Connection quality: ${quality}`
}

/** Of all that came in, sound included. */
export function qualityOf(reports: Iterable<Record<string, unknown>>): Quality {
  let roundTrip: number | undefined
  let lost = 0
  let received = 0
  for (const report of reports) {
    const { type, state, selected, currentRoundTripTime } = report
    if (type === 'candidate-pair' && (state === 'succeeded' || selected))
      if (typeof currentRoundTripTime === 'number') roundTrip = currentRoundTripTime * 1000
    if (type !== 'inbound-rtp') continue
    // Both counts run from the start of a stream, so the loss is that of the whole call and not of
    // the last three seconds.
    lost += Number(report.packetsLost ?? 0)
    received += Number(report.packetsReceived ?? 0)
  }
  const loss = lost + received > 0 ? (100 * lost) / (lost + received) : 0
  if (roundTrip !== undefined && roundTrip < 150 && loss < 2) return 'good'
  // An unknown round trip can't be good, but counts as 0 here: without loss it is fair. So are 300
  // ms with 3 percent lost.
  return (roundTrip ?? 0) < 400 && loss < 5 ? 'fair' : 'poor'
}

/** Looks from time to time; returns what ends that. */
export function followQuality(peer: PipConfig['peerConnection']): () => void {
  if (!peer?.getStats) return () => {}
  let isReading = false
  let isOver = false
  const timer = setInterval(async () => {
    // A reading may take longer than the interval; a second one isn't started beside it.
    if (isReading || peer.connectionState === 'closed') return
    isReading = true
    try {
      const reports = (await peer.getStats()) as unknown as Map<string, Record<string, unknown>>
      // A reading begun before the end may arrive after it, when the dot may belong to another
      // call.
      if (!isOver) showQuality(qualityOf(reports.values()))
    } catch {
      // The next look may do better.
    } finally {
      isReading = false
    }
  }, EVERY)
  return () => {
    isOver = true
    clearInterval(timer)
  }
}
