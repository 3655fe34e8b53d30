/*
 * Lays a banner and falling emojis over the page when the socket reports a gift, and removes them
 * after four seconds. It hooks itself to the global socket once that is ready; trigger can also be
 * called directly.
 */
import type { GiftCascadeModule } from '#core/globals/modals.ts'
import { stacking } from '#core/look/stacking.ts'
import { element } from '../frame/dom.ts'
import './gift-cascade.css'

const ID = 'gift-cascade'
const DROPS = 12
/** Milliseconds. */
const SHOWN_FOR = 4000

/**
 * The number, 0 to 11, goes to the stylesheet as --n, so that drops can be told apart there.
 */
function drop(emoji: string, n: number) {
  const made = element('i', '', emoji)
  made.style.setProperty('--n', String(n))
  return made
}

/** Rain for a spectacular gift that somebody nearby got, over whatever page is open. It never stands in anybody's way. */
const GiftCascade: GiftCascadeModule = {
  init: socket => void socket?.on('gift_cascade', gift => GiftCascade.trigger(gift)),

  trigger(gift) {
    // While one cascade is shown, further gifts are dropped, not queued.
    if (document.getElementById(ID)) return
    const emoji = gift?.item_emoji || '🎁'
    const message = gift?.message || 'A spectacular gift was just sent nearby!'
    const banner = element('p', 'banner', element('span', '', emoji), element('strong', '', message))
    banner.role = 'status'
    const rain = element('div', 'rain', ...Array.from({ length: DROPS }, (_, n) => drop(emoji, n)))
    // The rain only repeats the emoji, so screen readers get the banner alone.
    rain.ariaHidden = 'true'
    const layer = element('div', '', banner, rain)
    layer.id = ID
    layer.style.zIndex = String(stacking.CELEBRATION)
    document.body.append(layer)
    setTimeout(() => layer.remove(), SHOWN_FOR)
  },
}

window.GiftCascade = GiftCascade
// Without a socket manager on the page nothing is hooked up, and no error is thrown.
void window.GlobalSocketManager?.readyPromise?.then(GiftCascade.init)
