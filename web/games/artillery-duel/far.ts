/*
 * Shows the far scenery as page elements instead of painting it in every frame. Each windmill is a
 * canvas drawn once and turned by an endless browser animation, and the moon is an SVG whose
 * classes tell whether it sleeps, is awake or is hurt. far returns the functions that steer them,
 * which share the current mills, the moon's place and the last wind. lay has to come first, since
 * watch measures from the place it stores. A new layout replaces the mills but keeps the wind.
 */
import { element } from '#web/frame/dom.ts'
import { isCalm } from '../kit/motion.ts'
import { picture } from '../kit/paint.ts'
import type { Point } from './flight.ts'
import { millsAt, moonAt } from './sky.ts'
import type { Disc, View } from './view.ts'

/** Milliseconds of a sail's turn in a wind of 3.5. */
const TURN_MS = 5200

/** A windmill's sails, which turn by themselves; `wind` gives their pace and direction. */
export function sailsOf({ x, y, r }: Disc, wind = 2) {
  const size = 2 * r
  const canvas = picture(size, size, surface => {
    surface.translate(r, r)
    // Turning before each arm adds up to four quarter turns, so the same strokes serve for all
    // four sails. Sizes are shares of r and fit any radius.
    for (let n = 0; n < 4; n++) {
      surface.rotate(Math.PI / 2)
      surface.fillStyle = '#1f0d2e'
      surface.fillRect(-0.03 * r, 0, 0.06 * r, 0.98 * r)
      surface.fillStyle = '#e8b9a0'
      surface.globalAlpha = 0.75
      surface.fillRect(0.04 * r, 0.2 * r, 0.2 * r, 0.76 * r)
      surface.globalAlpha = 1
      surface.fillStyle = '#1f0d2e'
      // Five crossbars, at 0.2, 0.39, 0.58, 0.77 and 0.96 of the radius.
      for (let at = 0.2; at < 1; at += 0.19) surface.fillRect(0.03 * r, at * r, 0.21 * r, 0.025 * r)
    }
    surface.beginPath()
    surface.arc(0, 0, 0.07 * r, 0, 7)
    surface.fill()
  })
  canvas.style.cssText = `position: absolute; left: ${x - r}px; top: ${y - r}px; width: ${size}px; height: ${size}px`
  // From 20 to 380 degrees is exactly one turn, so the start of a new round can't be seen.
  const turning = canvas.animate(
    { rotate: ['20deg', '380deg'] },
    { duration: TURN_MS, iterations: Number.POSITIVE_INFINITY },
  )
  // Far from its beginning: there it would stop when the wind turns them back.
  turning.currentTime = 1e6 * TURN_MS
  // `now` is the present wind, not a time. At 3.5 a turn takes TURN_MS, at 7 half of that; a
  // negative wind turns the sails backwards and zero holds them still.
  const blow = (now: number) => {
    turning.updatePlaybackRate(now / 3.5)
    // With calm motion the sails stand. This is checked again at each change of wind.
    if (isCalm()) turning.pause()
  }
  blow(wind)
  return { canvas, blow }
}

/**
 * The pupils form a group of their own because far moves them; their class name must stay in step
 * with the query there.
 */
const MOON = `<svg viewBox="-50 -50 100 100" aria-hidden="true">
  <g fill="#e9a83a" opacity=".32"><circle cx="-27" cy="-24" r="8"/><circle cx="29" cy="24" r="10"/><circle cx="-10" cy="36" r="5"/><circle cx="31" cy="-23" r="5"/></g>
  <g class="asleep" fill="none" stroke="#6b3a12" stroke-width="4" stroke-linecap="round"><path d="M-26 -2q8 7 16 0M10 -2q8 7 16 0M-5 19q5 3 10 0"/></g>
  <g class="awake"><circle cx="-17" cy="-4" r="9" fill="#fff"/><circle cx="17" cy="-4" r="9" fill="#fff"/><g class="pupils" fill="#3a1c0a"><circle cx="-17" cy="-4" r="4.6"/><circle cx="17" cy="-4" r="4.6"/></g><path class="smile" d="M-9 16q9 9 18 0" fill="none" stroke="#6b3a12" stroke-width="4" stroke-linecap="round"/><ellipse class="oh" cy="20" rx="6" ry="8" fill="#6b3a12"/></g>
  <g class="plaster" transform="translate(-22 -28) rotate(-28)"><rect x="-17" y="-6" width="34" height="12" rx="6" fill="#ff9db0"/><rect x="-6" y="-6" width="12" height="12" fill="#ffc2cf"/></g>
</svg>`

/** It sleeps until something wakes it. */
export function moonPicture() {
  const moon = element('div', 'moon')
  moon.innerHTML = MOON
  return moon
}
/**
 * Turns a centre and radius into a box: x 100, y 80 and r 30 give left 70, top 50 and width 60.
 */
export function hang(moon: HTMLElement, { x, y, r }: Disc) {
  Object.assign(moon.style, {
    position: 'absolute',
    left: `${x - r}px`,
    top: `${y - r}px`,
    width: `${2 * r}px`,
  })
}

/** What moves far away: the windmills in the wind of the game, and a moon that would rather sleep. */
export function far() {
  const moon = moonPicture()
  const pupils = moon.querySelector<SVGElement>('.pupils')!
  const root = element('div', 'far', moon)
  // The game's world must be in the page before far is called, or this throws.
  document.querySelector('.game-world')!.append(root)
  let mills: ReturnType<typeof sailsOf>[] = []
  let disc: Disc = { x: 0, y: 0, r: 0 }
  let wind = 2

  return {
    lay(view: View) {
      disc = moonAt(view)
      hang(moon, disc)
      // The old canvases have to go first, or a resize would leave two sets of mills turning.
      for (const { canvas } of mills) canvas.remove()
      mills = millsAt(view).map(mill => sailsOf(mill, wind))
      root.append(...mills.map(({ canvas }) => canvas))
    },
    blow(now: number) {
      // An unchanged wind ends here, so this may be called often at little cost.
      if (now === wind) return
      wind = now
      for (const mill of mills) mill.blow(now)
    },
    sleep() {
      // Replacing the whole class list also removes the hurt mark, so the moon can be struck
      // again.
      moon.className = 'moon'
    },
    wake: () => moon.classList.add('is-awake'),
    /** Something flies there, in page pixels. */
    watch({ x, y }: Point) {
      const [dx, dy] = [x - disc.x, y - disc.y]
      const away = Math.hypot(dx, dy) || 1
      // The pupils move 4 units whatever the distance. With their radius of 4.6 that makes 8.6,
      // still within the white of radius 9.
      pupils.style.translate = `${(4 * dx) / away}px ${(4 * dy) / away}px`
      // A hit counts once until sleep is called; without the second test, every further point
      // inside the disc would start the shaking again.
      if (away > disc.r || moon.classList.contains('is-hurt')) return
      moon.classList.add('is-awake', 'is-hurt')
      // Calm motion leaves out the shaking, but the face still changes.
      if (!isCalm()) moon.animate({ rotate: ['0deg', '-14deg', '11deg', '-6deg', '0deg'] }, 600)
    },
  }
}
