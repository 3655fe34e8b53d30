import { readonly, ref, shallowReadonly, shallowRef } from 'vue'
import type { LiveHostGift, LiveSessionId } from '#core/records/live.ts'
import { useLater } from '#ui/useLater.ts'
import { useTimer } from '#ui/useTimer.ts'
import { useHaptics } from '../../native/haptics.ts'
import { useRoomEvent } from '../room/useRoomEvent.ts'

/** Milliseconds: how long a gift is announced, and how long its amount floats. */
const ANNOUNCED = 6000
const FLOATS = 2000

/** What the host has earned in this session, gift by gift. The server does the sums. */
export function useEarnings(id: LiveSessionId, earned: number | null = null) {
  /** Cents; null while unknown. */
  const total = ref(earned)
  const latest = shallowRef<LiveHostGift | null>(null)
  const amounts = ref<{ key: number; cents: number }[]>([])
  const later = useLater()
  const hide = useTimer(() => {
    latest.value = null
  }, ANNOUNCED)
  let count = 0

  useRoomEvent(id, 'live:host_gift_receive', gift => {
    void useHaptics().notification('success')
    total.value = Number(gift.session_earned_total) || 0
    latest.value = gift
    hide.start()
    const cents = Number(gift.earned_cents) || 0
    if (!cents) return
    const key = ++count
    amounts.value = [...amounts.value, { key, cents }]
    later(() => {
      amounts.value = amounts.value.filter(one => one.key !== key)
    }, FLOATS)
  })
  return { total: readonly(total), latest: shallowReadonly(latest), amounts: readonly(amounts) }
}
export type Earnings = ReturnType<typeof useEarnings>
