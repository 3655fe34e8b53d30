/*
 * Lets the player choose a landscape from a row of thumbnails. The row is built anew at each
 * opening, so its marking and its click handlers follow the landscape that is current at that
 * moment.
 */
import { element } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'
import { sheet } from '../kit/sheet.ts'
import type { Landscape } from './landscape.ts'
import { THEMES } from './themes.ts'

export function themePicker(landscape: Landscape) {
  const box = sheet('themePicker', undefined, { tapBeside: false })

  function buildThemeRow() {
    const thumbs = THEMES.map(({ label, image }, index) => {
      const photo = element('img')
      photo.loading = 'lazy'
      photo.alt = label
      photo.src = image
      // Its label stands there already.
      photo.addEventListener('error', () => photo.classList.add('missing'))
      const name = element('span', 'th-label', label)
      // The photo's `alt` already says the label; a screen reader would read it twice.
      name.ariaHidden = 'true'
      const isCurrent = index === landscape.currentThemeIdx
      const thumb = element('button', isCurrent ? 'theme-thumb active' : 'theme-thumb', photo, name)
      thumb.type = 'button'
      thumb.ariaPressed = String(isCurrent)
      thumb.addEventListener('click', () => {
        box.close()
        // Being current isn't enough: if its photo failed to come, choosing it again retries.
        if (!isCurrent || !landscape.isShown(index)) void landscape.loadTheme(index, true)
      })
      return thumb
    })
    byId('themeRow').replaceChildren(...thumbs)
  }

  byId('themeClose').addEventListener('click', box.close)
  byId('themeBtn').addEventListener('click', () => {
    buildThemeRow()
    box.open()
  })
}
