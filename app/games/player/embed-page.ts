import everyGame from './every-game.css?raw'
import fullScreen from './full-screen.css?raw'
import hapticBridge from './haptic-bridge.js?raw'
import muteBridge from './mute-bridge.js?raw'

/** Games that lay out with page elements have no surface to stretch. */
const ownLayout = ['add-up', 'zereviz', 'whodunit']

/** Inside a frame the phone's safe areas are all 0: the app reads them. `within` is an element of the whole screen. */
function safeAreas(within: Element): string {
  const probe = document.createElement('div')
  Object.assign(probe.style, {
    position: 'fixed',
    visibility: 'hidden',
    pointerEvents: 'none',
    paddingTop: 'env(safe-area-inset-top, 0px)',
    paddingRight: 'env(safe-area-inset-right, 0px)',
    paddingBottom: 'env(safe-area-inset-bottom, 0px)',
    paddingLeft: 'env(safe-area-inset-left, 0px)',
  })
  within.append(probe)
  const { paddingTop, paddingBottom, paddingLeft, paddingRight } = getComputedStyle(probe)
  const [sat, sab, sal, sar] = [paddingTop, paddingBottom, paddingLeft, paddingRight].map(
    padding => `${padding || '0px'} !important`,
  )
  probe.remove()
  return `:root { --sat: ${sat}; --sab: ${sab}; --sal: ${sal}; --sar: ${sar}; }`
}

function inHead(page: Document, tag: 'style' | 'script', id: string): HTMLElement {
  const element = page.createElement(tag)
  element.id = id
  return element
}

/** Fits a game's page to the phone. Again at any time, for instance when the phone was turned. */
export function stylePage(page: Document, gameId: string, within: Element) {
  const id = '__lu_embed_style__'
  const style = page.getElementById(id) ?? page.head.appendChild(inHead(page, 'style', id))
  style.textContent = [safeAreas(within), everyGame, ownLayout.includes(gameId) ? '' : fullScreen].join('\n')
}

/** Joins a game's page to the phone's haptics and to the app's sound button. */
export function bridgePage(page: Document) {
  const scripts = { __lu_haptic_bridge__: hapticBridge, __lu_mute_bridge__: muteBridge }
  for (const [id, code] of Object.entries(scripts)) {
    if (page.getElementById(id)) continue
    const script = inHead(page, 'script', id)
    script.textContent = code
    page.head.append(script)
  }
}

/** From here on a canvas overflows: less is lost to nobody. */
const OVERFLOWS = 0.99

/** Scales down what is drawn larger than the screen. Surfaces that fill it by themselves say so in their own style. */
export function fitCanvases(page: Document) {
  const view = page.defaultView
  const width = view?.innerWidth || page.documentElement.clientWidth
  const height = view?.innerHeight || page.documentElement.clientHeight
  for (const canvas of page.querySelectorAll('canvas')) {
    const { style } = canvas
    const shown = canvas.getBoundingClientRect()
    const fills = style.position === 'fixed' && style.width === '100vw'
    if (fills || (!shown.width && !shown.height)) continue
    const scale = Math.min(1, width / (shown.width || canvas.width), height / (shown.height || canvas.height))
    if (!(scale < OVERFLOWS)) continue
    Object.assign(style, {
      position: 'fixed',
      top: '50%',
      left: '50%',
      transform: `translate(-50%, -50%) scale(${scale.toFixed(3)})`,
      transformOrigin: 'center',
    })
  }
}
