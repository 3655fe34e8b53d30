/*
 * Lays a dialog over the page for one received gift and takes it away again. The elements are
 * built once and kept in `parts`; `show` refills them for the next gift, so text, drawing, shower
 * and answers all have to be set anew there. A gift is open, fading or hidden, told by the
 * `hiding` class and the `hidden` attribute, and two timers move it on: one starts the closing,
 * the other ends the fade. The one instance on `window` serves the whole page.
 */
import { dollars } from '#core/gifts/money.ts'
import type { GiftRevealOptions } from '#core/globals/modals.ts'
import { stacking } from '#core/look/stacking.ts'
import { giftPicture } from '#ui/gifts/gift-picture.ts'
import { element } from '../frame/dom.ts'
import { type Attention, holdAttention } from '../modal/attention.ts'
import { button } from '../modal/parts.ts'
import { burst } from './burst.ts'
import './gift-reveal.css'

/** Milliseconds. The card comes in once the layer has been drawn. */
const ENTERS_AFTER = 50
const FADES_FOR = 400
const CLOSES_AFTER = 8000

/** The layer with its parts that change from gift to gift. */
function build(overlay: GiftRevealOverlay) {
  const gift = element('span', 'gift')
  const from = element('p', 'from')
  from.id = 'gift-reveal-from'
  const name = element('h2')
  const note = element('p', 'note')
  const price = element('p', 'price')
  const cross = element('button', 'cross', '✕')
  cross.type = 'button'
  cross.ariaLabel = 'Close'
  cross.addEventListener('click', () => overlay.hide())
  // The buttons look up the answers on the overlay when pressed, so a card built once calls those
  // of the gift shown now.
  const card = element(
    'div',
    'card',
    element('div', 'stage', element('span', 'ring'), gift),
    from,
    name,
    note,
    price,
    button('Send one back 🎀', 'quiet', () => overlay.onSendBack?.()),
    button('Say thanks 💕', 'primary', () => overlay.onThanks?.()),
    cross,
  )
  card.tabIndex = -1
  const particles = element('div', 'particles')
  particles.ariaHidden = 'true'
  const layer = element(
    'div',
    'lu-modal gift-reveal',
    card,
    element('p', 'hint', 'Tap anywhere to close'),
    particles,
  )
  layer.role = 'dialog'
  layer.ariaModal = 'true'
  layer.setAttribute('aria-labelledby', from.id)
  layer.style.zIndex = String(stacking.CELEBRATION)
  layer.hidden = true
  return { layer, card, gift, from, name, note, price, particles }
}

/** The moment in which somebody sees a gift that was sent to them. Opening it and answering are the caller's. */
class GiftRevealOverlay {
  private parts?: ReturnType<typeof build>
  private attention?: Attention
  private closing?: ReturnType<typeof setTimeout>
  private leaving?: ReturnType<typeof setTimeout>
  onSendBack?: () => unknown
  onThanks?: () => unknown

  show({ giftData, senderName, isReplay = false, onSendBack, onThanks }: GiftRevealOptions) {
    // Answers that weren't given overwrite the old ones with undefined, so a gift never calls
    // those of the gift before.
    Object.assign(this, { onSendBack, onThanks })
    const { layer, card, gift, from, name, note, price, particles } = this.attached()
    const { item_emoji, item_name, note: words, amount_cents } = giftData
    const sender = senderName || 'Someone'

    // Setting the text also removes the last gift's drawing, so this has to come before the new
    // one is appended.
    gift.textContent = item_emoji || '🎁'
    // Our own drawing lies over the emoji, which stays as its text, and comes back where the drawing can't be had.
    const drawing = giftPicture(item_name ?? '')
    if (drawing) {
      const picture = Object.assign(element('img'), { src: drawing, alt: '' })
      picture.addEventListener('error', () => picture.remove())
      gift.append(picture)
    }
    from.textContent = isReplay ? `Gift from ${sender}` : `💝 ${sender} sent you a gift!`
    name.textContent = item_name || 'Gift'
    note.textContent = words ? `“${words}”` : ''
    note.hidden = !words
    // A missing amount and zero both leave the price empty; 1250 gives “$12.50”.
    price.textContent = amount_cents ? dollars(amount_cents) : ''
    particles.replaceChildren(...(isReplay ? [] : burst()))

    // The last gift may still be fading. Its timer would hide this one and drop the answers just
    // set.
    clearTimeout(this.leaving)
    layer.hidden = false
    layer.classList.remove('hiding')
    // The state is read when the timer fires: a layer closed within these 50 ms doesn't get
    // `entered` back.
    setTimeout(() => layer.classList.toggle('entered', !layer.matches('.hiding, [hidden]')), ENTERS_AFTER)
    clearTimeout(this.closing)
    this.closing = setTimeout(() => this.hide(), CLOSES_AFTER)
    // A second gift while the layer is open keeps the hold it has; after `hide` there is none and
    // a new one is taken.
    this.attention ??= holdAttention(layer, card, () => this.hide())
  }

  hide() {
    const { layer, particles } = this.parts ?? {}
    // A second call during the fade stops here, so it neither releases twice nor starts the fade
    // again.
    if (!layer || !particles || layer.matches('.hiding, [hidden]')) return
    clearTimeout(this.closing)
    this.attention?.release()
    this.attention = undefined
    layer.classList.add('hiding')
    layer.classList.remove('entered')
    this.leaving = setTimeout(() => {
      layer.hidden = true
      layer.classList.remove('hiding')
      particles.replaceChildren()
      this.onSendBack = this.onThanks = undefined
    }, FADES_FOR)
  }

  /** A page that was swapped in has taken the last one's layer away. */
  private attached() {
    if (!this.parts?.layer.isConnected) {
      // This hold belongs to the layer that is gone. Left in place, it would keep `show` from
      // taking one for the new layer.
      this.attention?.release()
      this.attention = undefined
      this.parts = build(this)
      document.body.append(this.parts.layer)
    }
    return this.parts
  }
}

window.GiftRevealOverlay = new GiftRevealOverlay()
