import type { GiftModalOptions } from '#core/globals/modals.ts'
import { stacking } from '#core/look/stacking.ts'
import type { GiftCatalogItem, GiftSendRequest, GiftSendResult, GiftWallet } from '#core/records/gifts.ts'
import { element } from '../frame/dom.ts'
import { directRequest } from '../http/direct.ts'
import { modalKind } from '../modal/kind.ts'
import { button, card, cross, field, heading, textArea } from '../modal/parts.ts'
import { sendForm } from '../modal/send.ts'

async function load<T>(what: string): Promise<T> {
  const reply = await directRequest(`/api/gifts/${what}`)
  if (!reply.ok) throw new Error(`Failed to load ${what}`)
  return reply.json()
}

/** The gifts to choose from; one is marked at a time. */
function giftGrid(items: GiftCatalogItem[], choose: (id: number) => void) {
  const tiles = items.map(item => {
    const tile = element(
      'button',
      'flex min-h-24 min-w-0 flex-col items-center justify-center rounded-lg border border-line px-1 py-2 ' +
        'aria-pressed:border-pink aria-pressed:bg-pink-tint aria-pressed:inset-ring-1 aria-pressed:inset-ring-pink',
      element('span', 'text-3xl leading-tight', item.emoji),
      element('span', 'type-small w-full truncate font-semibold', item.name),
      element('span', 'type-caption text-ink-2', `$${(item.price_cents / 100).toFixed(2)}`),
    )
    tile.type = 'button'
    tile.title = item.description || item.name
    tile.ariaPressed = 'false'
    tile.addEventListener('click', () => {
      for (const other of tiles) other.ariaPressed = String(other === tile)
      choose(item.id)
    })
    return tile
  })
  return element('div', 'grid max-h-[min(20rem,40dvh)] grid-cols-3 gap-2 overflow-y-auto', ...tiles)
}

const kind = Object.assign(modalKind('gift-modal', { order: stacking.CELEBRATION }), {
  _fetchCatalog: () => load<GiftCatalogItem[]>('catalog'),
  _fetchWallet: () => load<GiftWallet>('wallet'),

  async openGiftModal({ receiverSecureId, receiverName, onSuccess }: GiftModalOptions) {
    kind.close()
    let chosen: number | undefined
    const balance = element('strong', 'font-bold', 'Loading...')
    const wallet = element(
      'div',
      'flex justify-between rounded-lg bg-well px-4 py-3',
      'Wallet Balance',
      balance,
    )
    const waiting = element('div', 'spinner')
    waiting.role = 'status'
    waiting.ariaLabel = 'Loading...'
    const gifts = element('div', 'group', element('h3', 'label', 'Choose a Gift'))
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
    const later = [gifts, noteGroup, shown.querySelector<HTMLElement>('.foot')!]
    for (const part of later) part.hidden = true
    kind._show(shown)

    const update = sendForm<GiftSendResult>({
      modal: kind,
      button: submit,
      busy: 'Sending...',
      ready: () => chosen !== undefined,
      path: '/api/gifts/send',
      body(): GiftSendRequest {
        const message = note.value.trim()
        return {
          receiver_profile_secure_id: receiverSecureId,
          item_id: chosen!,
          ...(message && { message }),
        }
      },
      read: reply => reply.json(),
      done: ({ item_emoji, item_name }) => `\u{1F338} ${item_emoji} ${item_name} sent!`,
      after(result) {
        window.ProfileCache?.clearCache?.()
        onSuccess?.(result)
      },
      refused: 'Could not send gift. Please try again.',
      unreachable: 'Could not send gift. Please try again.',
      log: 'GiftingUtils send error:',
    })

    try {
      const [catalog, { balance_formatted }] = await Promise.all([kind._fetchCatalog(), kind._fetchWallet()])
      balance.textContent = balance_formatted || '$0.00'
      gifts.append(
        Array.isArray(catalog) && catalog.length
          ? giftGrid(catalog, id => {
              chosen = id
              update()
            })
          : element('p', 'text-ink-2', 'No gifts available right now.'),
      )
      waiting.remove()
      for (const part of later) part.hidden = false
    } catch (error) {
      console.error('GiftingUtils load error:', error)
      waiting.replaceWith(
        element('p', 'py-6 text-center text-ink-2', 'Failed to load gifts. Please try again.'),
      )
    }
  },
})

window.GiftingUtils = kind
