/*
 * Shows the shop and sells animals for the coins of the visit. The whole grid is drawn afresh from
 * the visit and the chosen tab whenever the shop opens, a tab is pressed or something is bought,
 * so cards keep no state of their own. Pressing a card's button pays through `buyAnimal`, shows a
 * short message, informs the caller and then redraws.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { sheet } from '../kit/sheet.ts'
import { SHOP_CATALOG, type ShopItem, TIERS } from './shop-list.ts'
import type { Zone } from './terrain.ts'
import { buyAnimal, isOwned, type Visit } from './visit.ts'

/**
 * A zone's name doubles as the name of its tab. The values come from `data-tab` in the page and
 * are cast without a check: an unknown one would simply match no item.
 */
type Tab = 'all' | 'owned' | Zone

const TOAST_MS = 2800

/**
 * Each message has its own timer, so quick purchases can show several at once.
 */
function showBuyToast(message: string) {
  const toast = element('div', 'buy-toast', message)
  toast.role = 'status'
  document.body.append(toast)
  setTimeout(() => toast.remove(), TOAST_MS)
}

/** `bought` runs after each purchase. */
export function shop(visit: Visit, bought: (item: ShopItem) => void) {
  const box = sheet('shopModal', undefined, { tapBeside: false })
  const tabs = [...byId('shopTabs').querySelectorAll('button')]
  // Outlives closing: the shop opens again on the tab that was chosen last.
  let shopTabFilter: Tab = 'all'

  function card(item: ShopItem): HTMLElement {
    const { emoji, name, desc, tier, price } = item
    // Both hold only for the moment of drawing, which is why every purchase redraws all cards: 60
    // coins left after one may no longer pay for another at 70.
    const [owned, affordable] = [isOwned(visit, item), visit.coins >= price]
    const made = element(
      'li',
      owned ? 'card owned' : 'card',
      element('span', `tier tier-${tier}`, TIERS[tier - 1]!),
      element('span', 'picture', emoji),
      element('b', '', name),
      element('span', 'desc', desc),
    )
    // Comes before any look at the coins: an owned animal gets no button, however rich the player
    // is.
    if (owned) {
      made.append(element('span', 'badge', '✓ Owned'), element('span', 'price', '✓ In your world'))
      return made
    }
    const buy = element('button', 'buy', affordable ? 'Buy Now' : `Need ${price} 🪙`)
    buy.type = 'button'
    buy.disabled = !affordable
    buy.addEventListener('click', () => {
      // Checks and pays in one step; when it refuses, nothing is announced or redrawn.
      if (!buyAnimal(visit, item)) return
      showBuyToast(`🎉 ${emoji} ${name} joined your world!`)
      bought(item)
      renderShop()
      // The button that was pressed is gone.
      byId('shopModal').focus({ preventScroll: true })
    })
    made.append(element('span', affordable ? 'price' : 'price dim', `🪙 ${price}`), buy)
    return made
  }

  function renderShop() {
    setText(byId('shopCoins'), visit.coins)
    const items = SHOP_CATALOG.filter(
      item =>
        shopTabFilter === 'all' ||
        (shopTabFilter === 'owned' ? isOwned(visit, item) : item.zone === shopTabFilter),
    )
    // An empty choice still gets one list item, so the grid is never blank.
    byId('shopGrid').replaceChildren(
      ...(items.length ? items.map(card) : [element('li', 'nothing', 'Nothing here yet!')]),
    )
  }

  for (const tab of tabs)
    tab.addEventListener('click', () => {
      shopTabFilter = tab.dataset.tab as Tab
      for (const other of tabs) other.ariaPressed = String(other === tab)
      renderShop()
      // Otherwise a new list would appear scrolled as far as the old one.
      byId('shopGrid').scrollTop = 0
    })
  byId('shopClose').addEventListener('click', box.close)
  byId('shopBtn').addEventListener('click', () => {
    // Pokes may have earned coins since the last drawing, so the cards are renewed before they are
    // seen.
    renderShop()
    box.open()
  })
}
