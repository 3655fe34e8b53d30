/*
 * Steps a quality level down or up according to the frame rate it measures. The game passes the
 * timestamp of each frame to `frame`, which gathers them into windows of time. A full window gives
 * an fps figure, and enough slow or fast windows in a row move the level by one. The level is kept
 * in localStorage and handed to the `apply` callback at creation and on a change.
 */
import type { GamePerfOptions } from '#core/globals/games.ts'
import { gameKeys } from '#core/storage/games.ts'

/**
 * Yields NaN when nothing is stored or storage fails. NaN fails both comparisons in `create`,
 * which then starts at the top level.
 */
function savedLevel(key: string): number {
  try {
    return Number.parseInt(localStorage.getItem(key) ?? '', 10)
  } catch {
    return Number.NaN
  }
}

function create(options: GamePerfOptions = {}) {
  const key = options.storageKey || gameKeys.quality
  const top = Math.max(1, options.levels || 3) - 1
  const windowMs = options.windowMs || 500
  const downFps = options.downFps || 50
  const upFps = options.upFps || 57
  const downWindows = options.downWindows || 2
  const upWindows = options.upWindows || 20
  const apply = typeof options.apply === 'function' ? options.apply : undefined

  const saved = savedLevel(key)
  let level = saved >= 0 && saved <= top ? saved : top
  let opened = 0
  let frames = 0
  let bad = 0
  let good = 0
  let fps = 0

  function change(to: number) {
    level = to
    bad = good = 0
    try {
      localStorage.setItem(key, String(level))
    } catch {}
    apply?.(level)
  }
  // Only windows in a row count. By default two below 50 fps lower the level and twenty above 57
  // raise it; one from 50 to 57 clears both counts.
  function judge() {
    if (fps < downFps && level > 0) {
      good = 0
      if (++bad >= downWindows) change(level - 1)
    } else if (fps > upFps && level < top) {
      bad = 0
      if (++good >= upWindows) change(level + 1)
    } else bad = good = 0
  }
  const open = (ts: number) => {
    opened = ts
    frames = 0
  }

  apply?.(level)
  return {
    frame(ts: number) {
      if (!opened) return open(ts)
      frames++
      const span = ts - opened
      if (span < windowMs) return
      // So long a window was a hidden page or a pause, not a slow phone.
      if (span <= 4 * windowMs) {
        // The frame that opens a window isn't counted, so 30 frames over 500 ms make 60 fps.
        fps = Math.round((frames * 1000) / span)
        open(ts)
        judge()
      } else open(ts)
    },
    reset() {
      opened = bad = good = 0
    },
    get level() {
      return level
    },
    get fps() {
      return fps
    },
  }
}

window.GamePerf = { create }
