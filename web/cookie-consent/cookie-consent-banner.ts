import { within } from '#core/time/within.ts'
import { whenParsed } from '#web/frame/dom.ts'
import { isAnswered, noteAnswer, recordConsents } from './answers.ts'
import { buildBanner, ID, styles } from './banner.ts'

/** Milliseconds that the bar waits for the answer to be recorded. On a slow network, that goes on without it. */
const PATIENCE = 1000

const root = document.documentElement
const byId = (id: string) => document.getElementById(id)
const isOn = (id: string) => !!(byId(id) as HTMLInputElement | null)?.checked

/** Tells the page how much of its foot the bar covers: the height in pixels, as `--lu-cookie-bar`. */
const height = new ResizeObserver(([entry]) =>
  root.style.setProperty('--lu-cookie-bar', `${entry?.borderBoxSize[0]?.blockSize ?? 0}px`),
)

function removeBanner() {
  height.disconnect()
  root.style.removeProperty('--lu-cookie-bar')
  byId(ID)?.remove()
}

function persistAndHide() {
  noteAnswer(true)
  removeBanner()
}

async function give(consents: Parameters<typeof recordConsents>[0]) {
  const recorded = recordConsents(consents)
  await within(PATIENCE, recorded)
  persistAndHide()
  // The next page asks again.
  if (!(await recorded)) noteAnswer(false)
}
const acceptAll = () => give({ functional: true, analytics: true, marketing: true })
const rejectAll = () => give({ analytics: false, marketing: false })
const saveCustom = () =>
  give({ analytics: isOn('cc-toggle-analytics'), marketing: isOn('cc-toggle-marketing') })

function openCustomise() {
  const panel = byId('cc-customise-panel')
  if (!panel) return
  panel.hidden = !panel.hidden
  byId('cc-customise-btn')?.setAttribute('aria-expanded', String(!panel.hidden))
}

function render() {
  const style = document.createElement('style')
  style.textContent = styles
  document.head.append(style)
  const banner = buildBanner()
  document.body.append(banner)
  height.observe(banner)
  byId('cc-accept-all')?.addEventListener('click', acceptAll)
  byId('cc-reject-all')?.addEventListener('click', rejectAll)
  byId('cc-customise-btn')?.addEventListener('click', openCustomise)
  byId('cc-save-custom')?.addEventListener('click', saveCustom)
}

if (!isAnswered() && !byId(ID)) whenParsed(render)
