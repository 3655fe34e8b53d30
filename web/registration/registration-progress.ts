import { registrationKeys } from '#core/storage/registration.ts'
import { element, whenParsed } from '#web/frame/dom.ts'

const steps = ['Your Identity', 'Phone Verification', 'Liveness Check', 'Identity Scan', 'Account Review']

/** Puts the bar on top of a page whose body states its step in `data-reg-step`. */
function showProgress() {
  if (document.getElementById('reg-progress-bar')) return
  // Opened to verify something later, outside the registration.
  if (new URLSearchParams(location.search).get('from') === 'trust-center') return
  const step = Number.parseInt(document.body.dataset.regStep ?? '', 10)
  const name = steps[step - 1]
  if (!name) return
  try {
    localStorage.setItem(registrationKeys.progress, String(step))
  } catch {}

  const fill = element('div', 'reg-progress-fill')
  fill.style.width = '0%'
  const words = `Step ${step} of ${steps.length} — ${name}`
  const bar = element(
    'div',
    '',
    element('div', 'reg-progress-track', fill),
    element('div', 'reg-progress-label', words),
  )
  bar.id = 'reg-progress-bar'
  const place = document.querySelector('main') ?? document.getElementById('app')
  place?.prepend(bar)
  // The second frame: the empty bar has been drawn by then, so that the style sheet can let it grow.
  requestAnimationFrame(() =>
    requestAnimationFrame(() => {
      fill.style.width = `${Math.round((step * 100) / steps.length)}%`
    }),
  )
}
// The page's own application starts with the same event, and fills its place anew.
whenParsed(() => requestAnimationFrame(showProgress))
