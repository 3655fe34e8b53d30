/*
 * Holds the look and the markup of the cookie bar, without any behaviour. `styles` joins the
 * colours of both themes with the style sheet, and `buildBanner` makes the element. The caller has
 * to put both into the page and attach the listeners, finding the buttons by their ids.
 */
import { stacking } from '#core/look/stacking.ts'
import { themes } from '#core/look/tokens.ts'
import css from './banner.css?inline'

/**
 * The styles, the check for a bar that is already there and its removal all depend on this id.
 */
export const ID = 'cookie-consent-banner'

/** The bar brings its colours and its order along, so that it needs nothing of the page. */
const colours = (theme: keyof typeof themes) =>
  Object.entries(themes[theme])
    .map(([name, value]) => `--lu-${name}:${value};`)
    .join('')
/**
 * The rule with `.dark` is the more specific one, so its colours win while the order set in the
 * first rule still applies.
 */
export const styles = `#${ID}{z-index:${stacking.FORCE_UPDATE};${colours('light')}}.dark #${ID}{${colours('dark')}}${css}`

/**
 * The arguments go into the markup unescaped, so pass fixed text only. Each box starts ticked, and
 * `control` adds the attributes that differ.
 */
const choice = (title: string, description: string, control: string) => `<label class="cc-pref">
  <span><span class="cc-pref-title">${title}</span><span class="cc-pref-desc">${description}</span></span>
  <input type="checkbox" checked ${control}>
</label>`

/**
 * The ids are looked up with `?.` when listeners are attached, so a renamed one leaves its button
 * dead without an error. `aria-expanded` has to start as false because the panel starts hidden.
 */
const markup = `<p class="cc-text">🍪 We use cookies to improve your experience and keep the platform secure.
  Some cookies are essential; others help us understand how the platform is used.
  <a href="/cookie-policy/"><span>Learn more</span></a>. </p>
<div class="cc-buttons">
  <button id="cc-accept-all" type="button">Accept All</button>
  <button id="cc-reject-all" type="button">Reject All</button>
  <button id="cc-customise-btn" type="button" aria-expanded="false" aria-controls="cc-customise-panel">Customize</button>
</div>
<div id="cc-customise-panel" hidden>
  ${choice('Essential', 'Required for the platform to function. Cannot be disabled.', 'disabled')}
  ${choice('Analytics', 'Help us understand how users navigate the platform.', 'role="switch" id="cc-toggle-analytics"')}
  ${choice('Marketing', 'Used to deliver relevant ads. We do not sell your data.', 'role="switch" id="cc-toggle-marketing"')}
  <div class="cc-buttons"><button id="cc-save-custom" type="button">Save Preferences</button></div>
</div>`

export function buildBanner(): HTMLElement {
  const banner = document.createElement('section')
  banner.id = ID
  banner.setAttribute('aria-label', 'Cookies')
  banner.innerHTML = markup
  return banner
}
