/*
 * Plays the gift overlay and the cascade with fixed gifts. `reveal` builds a handler for each
 * value of `isReplay`, which is all that differs between the first two buttons.
 */
import type { Subject } from '../subject.ts'

const reveal = (isReplay: boolean) => () =>
  window.GiftRevealOverlay?.show({
    senderName: 'Cleo',
    giftData: { item_emoji: '🌹', item_name: 'Rose', note: 'For the one who reads', amount_cents: 200 },
    isReplay,
    // Both answers just close the overlay; nothing is sent.
    onSendBack: () => window.GiftRevealOverlay?.hide(),
    onThanks: () => window.GiftRevealOverlay?.hide(),
  })

export default {
  title: 'Gifts',
  buttons: {
    'Open a gift': reveal(false),
    'Look at it again': reveal(true),
    'A spectacular gift nearby': () =>
      window.GiftCascade?.trigger({ item_emoji: '💎', message: 'Somebody nearby got a diamond!' }),
  },
} satisfies Subject
