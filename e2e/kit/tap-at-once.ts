import type { Page } from '@playwright/test'

/**
 * A restless finger: it comes down on the button the moment that it is there, as the second tap of a double one does that
 * was meant for what was there before. `place` is a selector, `text` what it holds then.
 */
export const tapAtOnce = (page: Page, place: string, text: string, button: string) =>
  page.evaluate(
    ([where, words, name]) => {
      const find = () =>
        [...document.querySelectorAll(where)]
          .filter(one => one.textContent?.includes(words))
          .flatMap(one => [...one.querySelectorAll('button')])
          .find(one => one.textContent?.includes(name))
      new MutationObserver((_, observer) => {
        const found = find()
        if (!found) return
        observer.disconnect()
        const { x, y, width, height } = found.getBoundingClientRect()
        const hit = document.elementFromPoint(x + width / 2, y + height / 2)
        if (hit instanceof HTMLElement) hit.click()
      }).observe(document.body, { childList: true, subtree: true })
    },
    [place, text, button] as const,
  )
