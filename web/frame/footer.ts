/*
 * Loads the footer and the navigation into the page once it is parsed. A page either marks the
 * place with `app-footer`, which is replaced by a footer with two empty boxes, or brings the
 * containers itself; with neither, nothing is loaded.
 */
import { element, whenParsed } from './dom.ts'

function box(id: string) {
  const made = element('div')
  made.id = id
  return made
}

/** Fills the box with a fragment of the site's own markup. */
async function fill(target: HTMLElement, fragment: string, name: string, refusal: string) {
  try {
    const reply = await fetch(`/components/${fragment}.html`)
    // `fetch` resolves for a 404 too, so this keeps an error page out of the box.
    if (!reply.ok) throw new Error(refusal)
    target.innerHTML = await reply.text()
  } catch (error) {
    console.warn(`${name} component load failed:`, error)
  }
}

function loadFooter() {
  const marker = document.getElementById('app-footer')
  const bar = marker ? box('app-footer-container') : document.getElementById('app-footer-container')
  if (!bar) return
  if (marker) {
    // Must come before the lookup of `app-navigation`, which finds the new box only once it is in
    // the document.
    marker.replaceWith(element('footer', '', bar, box('app-navigation')))
  }
  fill(bar, 'footer', 'Footer', 'Footer load failed')
  const navigation = document.getElementById('app-navigation')
  // Navigation that the page already carries is kept.
  if (navigation && !navigation.innerHTML.trim())
    fill(navigation, 'navigation', 'Navigation', 'Nav load failed')
}
whenParsed(loadFooter)
