/*
 * Puts up a dialog that offers to send a gift to somebody who takes calls only after one, and
 * reports success as a window event instead of placing the call itself. The tier buttons carry
 * prices in cents, and the item to pay for is looked up in the shared catalog by that price only
 * when send is pressed. The reads of purse and catalog start once the dialog stands, so the
 * balance fills in later. A module-wide close function keeps a second dialog from standing beside
 * the first.
 */
import { callGiftTiers, canCallNowText } from '#core/calls/gift-tiers.ts'
import { failureText } from '#core/errors/unclear.ts'
import { dollars } from '#core/gifts/money.ts'
import type { Callee } from '#core/globals/web-calls.ts'
import { stacking } from '#core/look/stacking.ts'
import type { CallRejection, CallType } from '#core/records/calls.ts'
import { type ToastType, useToast } from '#ui/useToast.ts'
import { element } from '#web/frame/dom.ts'
import { catalog } from '#web/gifts/catalog.ts'
import { payGift } from '#web/gifts/pay.ts'
import { purse } from '#web/gifts/purse.ts'
import { avatarAddress } from '#web/person/avatar-address.ts'
import { canCallNow } from './can-call.ts'
import { addSheet, cover } from './cover.ts'

const sendText = (cents: number) => `Send Gift & Call · ${dollars(cents)}`
const LEAST = 1000

/**
 * Hands back the same element in its own type, so that the type of a button can still be set
 * afterwards.
 */
function withId<Made extends HTMLElement>(id: string, made: Made): Made {
  made.id = id
  return made
}

/** Those that reach the minimum, or else the largest one. */
export function offeredTiers(minimum: number) {
  // The fallback takes the last tier, which is the largest only while callGiftTiers is sorted by
  // rising cents.
  const offered = callGiftTiers.filter(({ cents }) => cents >= minimum)
  return offered.length ? offered : callGiftTiers.slice(-1)
}

/**
 * Stays set after its dialog has gone. Calling it again does nothing, because close returns early
 * once the modal is out of the document.
 */
let closeOpen: (() => void) | undefined

/** Somebody takes calls only from people who gave them something: offers to do so, and tells when it is done. */
export function showGiftUnlockModal(rejection: CallRejection, callee: Callee, callType: CallType) {
  closeOpen?.()
  const toast = (text: string, type: ToastType = 'error') => useToast().show(text, type)
  // A minimum of 0 counts as none given: it becomes 1000 cents, and the panel says $10.
  const minimum = rejection.call_gift_min_cents || LEAST
  const name = rejection.callee_name || callee?.nickname || 'this user'
  const receiver = callee?.profileSecureId
  const photo = avatarAddress(callee?.profileImage)
  const tiers = offeredTiers(minimum)
  let chosen: number = tiers[0]!.cents

  // Spreading the name splits it by code points, so a leading emoji outside the basic plane isn't
  // cut in half. There is a first one, since an empty name has become "this user".
  const picture = element('div', 'picture', photo ? '' : [...name][0]!.toUpperCase())
  picture.ariaHidden = 'true'
  if (photo) picture.style.backgroundImage = `url("${photo}")`
  const buttons = tiers.map(({ cents, emoji }) => {
    const button = element('button', 'cgm-tier', element('span', '', emoji), `$${cents / 100}`)
    button.type = 'button'
    button.dataset.cents = String(cents)
    // While a payment runs, a new choice would overwrite "Sending…" and change what is chosen, so
    // the disabled send button locks the tiers too.
    button.onclick = () => send.disabled || choose(cents)
    return button
  })
  const send = withId('cgm-ct', element('button', 'send'))
  function choose(cents: number) {
    chosen = cents
    send.textContent = sendText(cents)
    for (const button of buttons) {
      const isChosen = button.dataset.cents === String(cents)
      button.classList.toggle('active', isChosen)
      button.ariaPressed = String(isChosen)
    }
  }
  choose(chosen)

  const title = withId('cgm-title', element('h2', 'title', `${name} requires a gift to receive calls`))
  const balance = withId('cgm-wb', element('p', 'balance', 'Balance: loading…'))
  const cancel = withId('cgm-cn', element('button', 'cancel', 'Maybe later'))
  send.type = cancel.type = 'button'
  const note = `🔒 This gift goes to ${name} and is non-refundable — even if the call isn't answered or declined.`
  const panel = element(
    'div',
    'panel',
    picture,
    title,
    element('p', 'minimum', `minimum: $${Math.ceil(minimum / 100)}`),
    withId('cgm-ts', element('div', 'tiers', ...buttons)),
    balance,
    element('p', 'note', note),
    send,
    cancel,
  )
  const layer = withId('cgm-ol', element('div', '', panel))
  const modal = withId('call-gift-unlock-modal', element('div', '', layer))
  Object.assign(modal, { role: 'dialog', ariaModal: 'true', tabIndex: -1 })
  modal.setAttribute('aria-labelledby', title.id)
  modal.style.zIndex = String(stacking.CELEBRATION)
  addSheet()
  document.body.append(modal)
  const uncover = cover(modal, close)

  function close() {
    // Cancel, the layer, a newer dialog and a finished payment can all end up here. The check lets
    // uncover run only once.
    if (!modal.isConnected) return
    modal.remove()
    uncover()
  }
  closeOpen = close
  cancel.onclick = close
  layer.onclick = ({ target }) => {
    // Clicks inside the panel bubble up to the layer as well, but with another target.
    if (target === layer) close()
  }

  async function pay() {
    if (!receiver) return toast('Could not identify who to send the gift to. Please try again.')
    // The price must match to the cent: for a tier of 2500, an item of 2499 is not found.
    const gift = catalog.value.value?.find(({ price_cents }) => price_cents === chosen)
    if (!gift) {
      // Reads the catalog again, so that another press may find the item.
      void catalog.read()
      return toast('Gift item unavailable. Please try again.')
    }
    if (!canCallNow()) return
    send.disabled = true
    send.textContent = 'Sending…'
    const payment = await payGift(
      { receiver_profile_secure_id: receiver, item_id: gift.id, message: '' },
      gift.price_cents,
    )
    if (payment.outcome === 'paid') {
      // Who has closed it meanwhile isn't put into a call by it.
      if (!modal.isConnected) return toast(canCallNowText(name), 'success')
      // Listeners run inside dispatchEvent, so the dialog has to go first for them to find it
      // closed.
      close()
      const detail = { callType, callee }
      window.dispatchEvent(new CustomEvent('call-gift-sent', { detail }))
      return
    }
    const failure = navigator.onLine
      ? 'Gift send failed. Please try again.'
      : 'Network error. Please try again.'
    toast(failureText(payment.error, failure))
    send.disabled = false
    // Puts the price back on the button in place of "Sending…"; the choice itself is unchanged.
    choose(chosen)
  }
  send.onclick = () => void pay()

  void purse.read().then(wallet => {
    // No wallet gives a dash, while a wallet with an empty balance text gives $0.00.
    balance.textContent = `Balance: ${wallet ? wallet.balance_formatted || '$0.00' : '—'}`
  })
  void catalog.read()
}
