/*
 * Writes level, progress and coins into the page, and celebrates a finished level with a banner
 * that removes itself.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { isCalm, leap } from '../kit/motion.ts'
import { pokesForLevel, type Visit } from './visit.ts'

export function updateLevelHUD({ level, levelPokes, coins }: Visit) {
  const needed = pokesForLevel(level)
  setText(byId('levelDisp'), level)
  setText(byId('progressDisp'), `${levelPokes} / ${needed}`)
  setText(byId('coins'), coins)
  // Stretches the bar sideways only: 3 of 8 gives 38%, and a surplus stops at 100%.
  byId('progFill').style.scale = `${Math.min(100, Math.round((levelPokes / needed) * 100))}% 1`
}

/** Tells of a finished level for a while. */
export function showLevelUp(completed: number, reward: number) {
  const next = completed + 1
  const banner = element(
    'div',
    'level-up',
    element('p', 'done', `🎉 Level ${completed} Complete!`),
    element('p', '', `+🪙 ${reward} coins earned`),
    element('p', 'next', `Next: ${pokesForLevel(next)} catches for Level ${next}`),
  )
  banner.role = 'status'
  document.body.append(banner)
  leap(byId('levelDisp'))
  leap(byId('coins'))
  if (!isCalm()) byId('sunshine').animate({ opacity: [0, 1, 0], offset: [0, 0.12, 1] }, 1400)
  // Two frames let the banner be painted once without the class, so that a transition has a state
  // to start from.
  requestAnimationFrame(() => requestAnimationFrame(() => banner.classList.add('shown')))
  setTimeout(() => {
    banner.classList.add('leaving')
    // Leaves 350 ms for the way out before the element goes.
    setTimeout(() => banner.remove(), 350)
  }, 2800)
}
