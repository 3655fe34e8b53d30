import { computed, ref, watch } from 'vue'
import { useLater } from '#ui/useLater.ts'

/** Milliseconds of a pulse, and how many there are at most. */
const PULSE = 500
const PULSES = 10
/** Milliseconds in which the row "Verifying..." fades. */
const FADE = 300

/** What moves while the frames are looked at, until both signs of life were seen. */
export function useScanningEffect(hasSeenBoth: () => boolean) {
  const later = useLater()
  const pulses = ref(0)
  /** Comes once a page load, and stays until both signs were seen. */
  const indicator = ref<'none' | 'shown' | 'fading' | 'gone'>('none')
  let pulsing: ReturnType<typeof setInterval> | undefined

  function endScanningEffect() {
    clearInterval(pulsing)
    pulses.value = 0
  }
  function addScanningEffect() {
    endScanningEffect()
    if (indicator.value === 'none') indicator.value = 'shown'
    pulsing = setInterval(() => {
      if (++pulses.value > PULSES) endScanningEffect()
    }, PULSE)
  }
  watch(hasSeenBoth, seen => {
    if (!seen) return
    endScanningEffect()
    if (indicator.value !== 'shown') return
    indicator.value = 'fading'
    later(() => {
      indicator.value = 'gone'
    }, FADE)
  })

  const glow = computed(() => (pulses.value ? (pulses.value % 2 ? 'strong' : 'faint') : ''))
  return { indicator, glow, addScanningEffect, endScanningEffect }
}
