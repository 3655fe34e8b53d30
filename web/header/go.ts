import { goTo } from '../navigation/go-to.ts'
import { isUnwired } from './elements.ts'

export { goTo }

/**
 * Makes a control act on a click; false where it does so already. One of a panel keeps the click from the document,
 * which closes panels.
 */
export function onClick(control: HTMLElement | null, act: () => void, ofPanel = true): boolean {
  if (!control || !isUnwired(control)) return false
  control.addEventListener('click', event => {
    // A new tab or window is the browser's to open.
    if (event.ctrlKey || event.metaKey || event.shiftKey) return
    event.preventDefault()
    if (ofPanel) event.stopPropagation()
    act()
  })
  return true
}

/** Makes every such link lead to the page that its `data-page` names. */
export function leadOn(links: Iterable<HTMLElement>, close: () => void, ofPanel = true) {
  for (const link of links)
    onClick(
      link,
      () => {
        close()
        if (link.dataset.page) goTo(link.dataset.page)
      },
      ofPanel,
    )
}
