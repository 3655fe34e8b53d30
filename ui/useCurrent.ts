import { computed, onScopeDispose, type Ref, ref, watch } from 'vue'
import type { Reading } from '#core/page/reading.ts'
import { useScreenInFront, useScreenInUse } from './screen.ts'

/** Keeps them current for as long as the calling screen is seen, once it `isReady` to ask. */
export function useCurrent(
  readings: Pick<Reading<unknown>, 'follow' | 'refresh'>[],
  isReady: Readonly<Ref<boolean>> = ref(true),
) {
  const inFront = useScreenInFront()
  const isInUse = useScreenInUse()
  const isSeen = computed(() => isReady.value && inFront.value && isInUse.value)
  let leave: (() => void)[] = []
  const end = () => {
    for (const stop of leave.splice(0)) stop()
  }
  watch(
    isSeen,
    seen => {
      end()
      if (!seen) return
      leave = readings.map(one => one.follow())
      for (const one of readings) void one.refresh()
    },
    { immediate: true },
  )
  onScopeDispose(end)
}
