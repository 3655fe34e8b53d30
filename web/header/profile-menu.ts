/*
 * Runs the profile menu: its button, its keys, its links and both sign-out buttons. The
 * `elite-dropdown-open` class is the record of whether it is open; `show` sets it together with
 * the aria attributes and the panel's layer, and the rest goes through `open` and `close`.
 * `setupUserProfile` wires the markup and then fills in the person if someone is signed in. If the
 * button is not there yet, an observer waits for it and calls the setup again.
 */
import { stepTo } from '#core/page/step-to.ts'
import { leaveByHand } from '#web/session/leave-by-hand.ts'
import { byId, isUnwired } from './elements.ts'
import { goTo, leadOn, onClick } from './go.ts'
import { closeOtherPanels, layPanel, onPressKey, registerPanel } from './panels.ts'
import { showProfile } from './profile.ts'
import { isSignedIn } from './session.ts'
import { header } from './state.ts'

const panel = () => byId('user-dropdown')
const items = () => [...(panel()?.querySelectorAll<HTMLElement>('[role="menuitem"]') ?? [])]
const isOpen = () => !!panel()?.classList.contains('elite-dropdown-open')

function show(open: boolean) {
  panel()?.classList.toggle('elite-dropdown-open', open)
  panel()?.setAttribute('aria-hidden', String(!open))
  byId('user-profile-btn')?.setAttribute('aria-expanded', String(open))
  layPanel('profile', open)
}
const close = () => show(false)

function open() {
  show(true)
  closeOtherPanels('profile')
  items()[0]?.focus()
}
const switchOver = () => {
  if (isOpen()) close()
  else if (panel()) open()
}

function wireTrigger(trigger: HTMLElement) {
  onPressKey(trigger, switchOver)
  trigger.addEventListener('keydown', event => {
    if (event.key !== 'ArrowDown') return
    event.preventDefault()
    // In an open menu the key moves to the first item; in a closed one `open` does the same after
    // showing it.
    if (isOpen()) items()[0]?.focus()
    else if (panel()) open()
  })
}

function onPanelKey(event: KeyboardEvent) {
  // The focus moves on by itself.
  if (event.key === 'Tab') return close()
  const next = stepTo(event.key, items())
  // A key that leads to no item is left to the browser, except Space, which clicks the focused
  // item and must not scroll the page.
  if (!next && event.key !== ' ') return
  event.preventDefault()
  if (next) next.focus()
  else (document.activeElement as HTMLElement).click()
}

/** A block of the panel that leads to a page of its own. */
function wireBlock(block: HTMLElement | null | undefined, name: string, page: string) {
  if (!block) return
  block.style.cursor = 'pointer'
  block.setAttribute('role', 'button')
  block.setAttribute('aria-label', name)
  onClick(block, () => {
    close()
    goTo(page)
  })
}

function wirePanel() {
  panel()?.addEventListener('keydown', onPanelKey)
  wireBlock(panel()?.querySelector<HTMLElement>('.elite-dropdown-header'), 'Go to My Profile', 'profile')
  wireBlock(panel()?.querySelector<HTMLElement>('.elite-trust-section'), 'View Trust Center', 'trust-center')
  leadOn(document.querySelectorAll<HTMLElement>('.dropdown-nav[data-page]'), close)
  onClick(byId('dropdown-logout-btn'), () => {
    close()
    void leaveByHand()
  })
  onClick(byId('mobile-menu-logout-btn'), () => {
    header._closeMobileMenu?.()
    void leaveByHand()
  })
}

/** The menu works from the start; what it says of the person follows. */
export async function setupUserProfile() {
  const trigger = byId('user-profile-btn')
  if (!trigger) return observeForProfileElements()
  // Wired once for each button, so a further call on the same markup only refreshes the person and
  // adds no second set of listeners.
  if (isUnwired(trigger)) {
    registerPanel('profile', close)
    close()
    wireTrigger(trigger)
    trigger.addEventListener('click', event => {
      // Keeps the press from the document's click listener; `open` closes the other panels itself.
      event.stopPropagation()
      switchOver()
    })
    wirePanel()
  }
  if (isSignedIn()) await showProfile()
}

export function observeForProfileElements() {
  // One observer at a time, however often the setup finds no button.
  if (header._profileObserver || !document.body) return
  header._profileObserver = new MutationObserver((_, observer) => {
    if (!byId('user-profile-btn')) return
    // Stopped before the setup runs, or later changes to the page would start it again. Clearing
    // the field lets a new wait begin.
    observer.disconnect()
    header._profileObserver = null
    void setupUserProfile()
  })
  header._profileObserver.observe(document.body, { childList: true, subtree: true })
}
