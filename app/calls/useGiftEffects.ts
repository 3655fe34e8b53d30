import { ref, watch } from 'vue'
import { useLater } from '#ui/useLater.ts'
import { useSocket } from '../realtime/useSocket.ts'
import type { GiftEntry } from './gift-entries.ts'
import { useCall } from './useCall.ts'

/** Milliseconds: an emoji's way up, the pause between two, and how long the words stay. */
const RISE = 2800
const PAUSE = 320
const TOAST = 2500

interface Floating {
  id: number
  emoji: string
  /** Percent of the screen's width. */
  x: number
  delay: number
}

/** What people see of a gift during a call: its emoji rises a few times, and the sender reads that it was sent. */
export function useGiftEffects() {
  const { callState } = useCall()
  const { lastGiftReceived } = useSocket()
  const later = useLater()

  const emojis = ref<Floating[]>([])
  const sent = ref<GiftEntry>()
  let count = 0
  let toasts = 0

  function float(emoji: string, times: number) {
    for (let k = 0; k < times; k++) {
      const id = ++count
      const delay = PAUSE * k
      emojis.value.push({ id, emoji, x: 20 + 60 * Math.random(), delay })
      later(() => {
        emojis.value = emojis.value.filter(other => other.id !== id)
      }, RISE + delay)
    }
  }
  function celebrate(gift: GiftEntry) {
    sent.value = gift
    const toast = ++toasts
    later(() => {
      if (toast === toasts) sent.value = undefined
    }, TOAST)
    float(gift.emoji, 6)
  }

  watch(lastGiftReceived, gift => {
    if (gift && callState.value !== 'idle') float(gift.item_emoji || '🎁', 5)
  })
  watch(callState, state => {
    if (state !== 'idle') return
    emojis.value = []
    sent.value = undefined
  })
  return { emojis, sent, celebrate }
}
