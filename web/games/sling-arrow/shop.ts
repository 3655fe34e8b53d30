/*
 * Connects the theme cards of the menu and of the in-game picker to the dialog that sells a theme.
 * A tap on an owned theme goes to `choose`; on another it opens the dialog, which remembers the
 * key until the purchase is confirmed. The caller renders the menu's cards through the returned
 * function.
 */
import { byId } from '../kit/dom.ts'
import { sheet } from '../kit/sheet.ts'
import { buyTheme, coins, isOwned } from './save.ts'
import { priceOf, themeCards, themePicture } from './theme-cards.ts'
import { THEMES, type ThemeKey } from './themes.ts'

interface Options {
  theme: () => ThemeKey
  /** An owned theme was chosen. */
  choose: (theme: ThemeKey) => void
  bought: (theme: ThemeKey) => void
  /** The coins don't reach. */
  refused: () => void
}

/** Switching themes during play, and the dialog that sells one for coins. */
export function themeShop({ theme, choose, bought, refused }: Options) {
  // The theme the dialog shows; the buy button acts on this key.
  let buyPending: ThemeKey | undefined
  // Neither pauses the level.
  const buyModal = sheet('buyModal')
  const picker = sheet('igTpOv')

  function openBuyModal(key: ThemeKey) {
    const { name, price } = THEMES[key]
    buyPending = key
    byId('buyPicture').replaceChildren(themePicture(key, 168, 112))
    byId('buyName').textContent = name
    byId('buyCost').textContent = `Cost: ${price} coins`
    byId('buyCoins').textContent = `Your coins: ${coins()}`
    const isTooDear = coins() < price
    byId('btnBuyOk').textContent = isTooDear ? 'Not enough coins' : `Buy for ${price}`
    // Only the look changes: the button can still be clicked, and the click then ends in
    // `refused`.
    byId('btnBuyOk').classList.toggle('quiet', isTooDear)
    buyModal.open()
  }
  const pick = (key: ThemeKey) => (isOwned(key) ? choose(key) : openBuyModal(key))

  byId('btnBuyOk').addEventListener('click', () => {
    const key = buyPending
    if (!key) return
    // When the purchase fails the dialog stays open, and `bought` isn't called.
    if (!buyTheme(key, THEMES[key].price)) return refused()
    buyModal.close()
    bought(key)
  })
  byId('btnBuyNo').addEventListener('click', buyModal.close)

  const renderMenu = themeCards(
    byId('themeWrap'),
    theme,
    key => (isOwned(key) ? 'owned' : priceOf(key)),
    pick,
  )
  const renderPicker = themeCards(
    byId('igThemes'),
    theme,
    key => (key === theme() ? 'Active' : isOwned(key) ? 'Switch' : priceOf(key)),
    key => {
      // Closed first, since `pick` may open the buy dialog.
      picker.close()
      pick(key)
    },
  )
  byId('btnTS').addEventListener('click', () => {
    // Rendered on each opening, because the active theme and the owned ones may have changed
    // since.
    renderPicker()
    picker.open()
  })
  byId('btnIgClose').addEventListener('click', picker.close)

  return {
    renderThemeMenu: renderMenu,
    /** The level has ended under them. */
    close() {
      picker.close()
      buyModal.close()
    },
  }
}
