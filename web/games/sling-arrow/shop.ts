import { byId } from '../kit/dom.ts'
import { buyTheme, coins, isOwned } from './save.ts'
import { priceOf, themeCards, themePicture } from './theme-cards.ts'
import { THEMES, type ThemeKey } from './themes.ts'

/** A box over the field or the menu, for the keyboard, too. Neither pauses the level. */
function sheet(id: string, closed: () => void) {
  const box = byId(id)
  let before: HTMLElement | null = null
  const close = () => {
    if (box.classList.contains('hidden')) return
    box.classList.add('hidden')
    before?.focus()
    closed()
  }
  box.addEventListener('click', event => event.target === box && close())
  box.addEventListener('keydown', event => {
    if (event.key === 'Escape') close()
    if (event.key !== 'Tab') return
    const buttons = [...box.querySelectorAll('button')]
    const [first, last] = [buttons[0]!, buttons.at(-1)!]
    const leaves = document.activeElement === (event.shiftKey ? first : last)
    if (!leaves) return
    event.preventDefault()
    ;(event.shiftKey ? last : first).focus()
  })
  return {
    open() {
      before = document.activeElement as HTMLElement | null
      box.classList.remove('hidden')
      box.querySelector('button')!.focus()
    },
    close,
  }
}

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
  let buyPending: ThemeKey | undefined
  const buyModal = sheet('buyModal', () => {
    buyPending = undefined
  })
  const picker = sheet('igTpOv', () => {})

  function openBuyModal(key: ThemeKey) {
    const { name, price } = THEMES[key]
    buyPending = key
    byId('buyPicture').replaceChildren(themePicture(key, 168, 112))
    byId('buyName').textContent = name
    byId('buyCost').textContent = `Cost: ${price} coins`
    byId('buyCoins').textContent = `Your coins: ${coins()}`
    const isTooDear = coins() < price
    byId('btnBuyOk').textContent = isTooDear ? 'Not enough coins' : `Buy for ${price}`
    byId('btnBuyOk').classList.toggle('quiet', isTooDear)
    buyModal.open()
  }
  const pick = (key: ThemeKey) => (isOwned(key) ? choose(key) : openBuyModal(key))

  byId('btnBuyOk').addEventListener('click', () => {
    const key = buyPending
    if (!key) return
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
      picker.close()
      pick(key)
    },
  )
  byId('btnTS').addEventListener('click', () => {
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
