/*
 * Reacts to two realtime events about gifts. A received gift is kept as the last one, then
 * announced by a toast and, shortly after, a sound. A cascade event goes straight on to the
 * cascade.
 */
import type { Listeners } from '#core/globals/realtime.ts'
import { afterPlay } from '#core/page/playing.ts'
import { useToast } from '#ui/useToast.ts'
import { lastGiftReceived } from '../realtime/useSocket.ts'
import { useSound } from '../settings/useSound.ts'
import { useGiftCascade } from './useGiftCascade.ts'

/** The gift's sound follows its notice, in milliseconds. */
const SOUND_AFTER = 150

export default {
  gift_received(gift) {
    lastGiftReceived.value = gift
    // What a payload lacks stays empty.
    const { sender_name = '', item_emoji = '', item_name = '', amount_cents = 0 } = gift
    afterPlay(() => useToast().showOnce(`🎁 ${sender_name} sent you ${item_emoji} ${item_name}!`, 'success'))
    // A gift without an amount plays the sound for 0 cents.
    setTimeout(() => useSound().playGiftSound(amount_cents), SOUND_AFTER)
  },
  gift_cascade: gift => useGiftCascade().trigger(gift),
} satisfies Listeners
