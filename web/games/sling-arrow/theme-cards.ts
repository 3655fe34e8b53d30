import { element } from '#web/frame/dom.ts'
import { haptic } from '../kit/app.ts'
import { picture } from '../kit/paint.ts'
import { drawTarget } from './art/target.ts'
import { isOwned } from './save.ts'
import { drawBG, isDark } from './scenery/scenery.ts'
import { THEMES, type ThemeKey, themeKeys } from './themes.ts'

/** The creature that stands for a theme, by its place in the list. */
const STARS: Record<ThemeKey, number> = {
  birds: 5,
  fish: 8,
  ufo: 0,
  balls: 0,
  ocean: 0,
  desert: 4,
  snake: 0,
  rabbit: 0,
  kangaroo: 0,
  players: 2,
}

/** A window into a theme's place, with one of its creatures. */
export const themePicture = (theme: ThemeKey, width: number, height: number) =>
  picture(width, height, surface => {
    const field = { width: 150, height: (150 * height) / width }
    surface.scale(width / field.width, width / field.width)
    drawBG(surface, theme, { ...field, dark: isDark(), lit: false })
    const { tgts, wl } = THEMES[theme]
    const type = tgts[STARS[theme]]!
    const y = field.height * (wl ? 0.72 : 0.5)
    drawTarget(surface, theme, { x: 75, y, r: wl ? 26 : 32, vx: 1, t: 0.3, type, alive: true, wobble: 0 })
  })

/**
 * Cards of all themes in a box. `status` says what stands below a name. Cards stay the same elements, so that a
 * keyboard's place is not lost.
 */
export function themeCards(
  box: HTMLElement,
  current: () => ThemeKey,
  status: (theme: ThemeKey) => string,
  choose: (theme: ThemeKey) => void,
) {
  const cards = themeKeys.map(theme => {
    const line = element('small')
    const view = element('span', 'theme-picture')
    const card = element('button', 'theme-card', view, element('b', '', THEMES[theme].name), line)
    card.type = 'button'
    card.addEventListener('click', () => {
      haptic('light')
      choose(theme)
    })
    return { theme, card, line, view }
  })
  box.replaceChildren(...cards.map(({ card }) => card))
  let shownDark: boolean | undefined
  return () => {
    const isNew = shownDark !== isDark()
    shownDark = isDark()
    for (const { theme, card, line, view } of cards) {
      if (isNew) view.replaceChildren(themePicture(theme, 72, 48))
      line.textContent = status(theme)
      card.ariaPressed = String(theme === current())
      card.classList.toggle('locked', !isOwned(theme))
    }
  }
}

export const priceOf = (theme: ThemeKey) => `${THEMES[theme].price} coins`
