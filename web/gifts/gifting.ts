/*
 * Shows a card for choosing a gift, adding a note and paying for both from the purse. The card
 * opens at once with a spinner, and its choices appear when the catalogue and the wallet have been
 * read. What is chosen lives in a variable of that one opening, which the tiles set and the
 * button's words, its readiness and `send` read. The balance takes another way: it arrives with
 * the `lu:wallet` event, which finds the open card by itself.
 */
import { failureText } from '#core/errors/unclear.ts'
import { dollars } from '#core/gifts/money.ts'
import type { GiftModalOptions } from '#core/globals/modals.ts'
import { stacking } from '#core/look/stacking.ts'
import type { GiftCatalogItem } from '#core/records/gifts.ts'
import { element } from '../frame/dom.ts'
import { modalKind } from '../modal/kind.ts'
import { button, card, cross, field, heading, textArea } from '../modal/parts.ts'
import { toast, workOnPress } from '../modal/send.ts'
import { catalog } from './catalog.ts'
import { payGift } from './pay.ts'
import { purse } from './purse.ts'

/** The gifts to choose from; one is marked at a time. */
function giftGrid(
  items: GiftCatalogItem[],
  chosen: GiftCatalogItem | undefined,
  choose: (item: GiftCatalogItem) => void,
) {
  const tiles = items.map(item => {
    const tile = element(
      'button',
      'flex min-h-24 min-w-0 flex-col items-center justify-center rounded-lg border border-line px-1 py-2 ' +
        'aria-pressed:border-pink aria-pressed:bg-pink-tint aria-pressed:inset-ring-1 aria-pressed:inset-ring-pink',
      element('span', 'text-3xl leading-tight', item.emoji),
      element('span', 'type-small w-full truncate font-semibold', item.name),
      element('span', 'type-caption text-ink-2', dollars(item.price_cents)),
    )
    tile.type = 'button'
    tile.title = item.description || item.name
    // The mark goes by identity, not by id, so `chosen` has to be an object of this very list;
    // `showGifts` sees to that.
    tile.ariaPressed = String(item === chosen)
    tile.addEventListener('click', () => {
      // All tiles are set again, which takes the mark from the former choice without drawing the
      // grid anew.
      for (const other of tiles) other.ariaPressed = String(other === tile)
      choose(item)
    })
    return tile
  })
  return element('div', 'grid max-h-[min(20rem,40dvh)] grid-cols-3 gap-2 overflow-y-auto', ...tiles)
}

const kind = Object.assign(modalKind('gift-modal', { order: stacking.CELEBRATION }), {
  async openGiftModal({ receiverSecureId, receiverName, onSuccess }: GiftModalOptions) {
    kind.close()
    let chosen: GiftCatalogItem | undefined
    const balance = element('strong', 'balance font-bold', 'Loading...')
    const wallet = element(
      'div',
      'flex justify-between rounded-lg bg-well px-4 py-3',
      'Wallet Balance',
      balance,
    )
    const waiting = element('div', 'spinner')
    waiting.role = 'status'
    waiting.ariaLabel = 'Loading...'
    const choice = element('div')
    const gifts = element('div', 'group', element('h3', 'label', 'Choose a Gift'), choice)
    const note = textArea(2, 200, 'Write a sweet note...')
    const noteGroup = field('Add a Message (optional)', note)
    const submit = button('Send Gift', 'primary')
    const whom = ['To: ', element('em', '', receiverName || 'this person')]

    const shown = card(
      [heading('redeem', 'Send a Gift', whom, 'pr-10'), wallet, waiting, gifts, noteGroup],
      [button('Cancel', 'quiet', kind.close), submit],
      'max-h-[90dvh]',
    )
    shown.prepend(cross(kind.close))
    // These stay hidden until both readings are in. The cross isn't among them, so the card can be
    // closed while it loads.
    const later = [gifts, noteGroup, shown.querySelector<HTMLElement>('.foot')!]
    for (const part of later) part.hidden = true
    // The card has to be in place before the purse is read, since the `lu:wallet` listener looks
    // for the balance inside the overlay.
    kind._show(shown)

    async function send() {
      // `ready` lets nothing be sent without a choice. The constant keeps price, request and toast
      // on one gift even if `chosen` changes during the wait.
      const gift = chosen!
      // A note of nothing but spaces becomes an empty string, and the request then has no
      // `message` field at all.
      const message = note.value.trim()
      const payment = await payGift(
        { receiver_profile_secure_id: receiverSecureId, item_id: gift.id, ...(message && { message }) },
        gift.price_cents,
      )
      // Everything but a sure payment ends here, an unclear outcome too: the card stays open with
      // its note, and `onSuccess` isn't called.
      if (payment.outcome !== 'paid') {
        // One of them may have another price by now.
        showGifts()
        return toast(failureText(payment.error, 'Could not send gift. Please try again.'), 'error')
      }
      // A payment can be known as paid without a reply; the names then come from the catalogue
      // item.
      const { item_emoji = gift.emoji, item_name = gift.name } = payment.reply ?? {}
      toast(`\u{1F338} ${item_emoji} ${item_name} sent!`, 'success')
      window.ProfileCache?.clearCache?.()
      // The user may have closed this card meanwhile and be writing in the next one.
      if (kind._overlay?.contains(shown)) kind.close()
      onSuccess?.(payment.reply)
    }
    const ready = () => chosen !== undefined
    // A Rose at 1250 cents makes the button say “Send Rose · $12.50”.
    const words = () => (chosen ? `Send ${chosen.name} · ${dollars(chosen.price_cents)}` : 'Send Gift')
    const update = workOnPress({ button: submit, busy: 'Sending...', words, ready }, send)

    function showGifts() {
      const items = catalog.value.value ?? []
      // Finds the choice again by id, so that it carries the price of the present list. A gift
      // that is no longer offered leaves nothing chosen. This comes before the grid is drawn,
      // which marks by identity.
      choose(items.find(({ id }) => id === chosen?.id))
      choice.replaceChildren(
        items.length
          ? giftGrid(items, chosen, choose)
          : element('p', 'text-ink-2', 'No gifts available right now.'),
      )
    }
    function choose(item: GiftCatalogItem | undefined) {
      chosen = item
      update()
    }
    // Both are read at the same time. If either fails, a message takes the spinner's place and the
    // choices stay hidden.
    const [isRead, found] = await Promise.all([catalog.read(), purse.read()])
    if (!isRead || !found)
      return waiting.replaceWith(
        element('p', 'py-6 text-center text-ink-2', 'Failed to load gifts. Please try again.'),
      )
    showGifts()
    waiting.remove()
    for (const part of later) part.hidden = false
  },
})

// One listener serves every opening; without an open card the reading is passed over.
window.addEventListener('lu:wallet', ({ detail }) => {
  const balance = kind._overlay?.querySelector('.balance')
  if (balance) balance.textContent = detail.balance_formatted || '$0.00'
})

window.GiftingUtils = kind
