import { computed, readonly, ref } from 'vue'
import { deviceKeys } from '#core/storage/device.ts'

/** Sizes of the root, in pixels. The page's own script knows them, too: it sets them before the first picture. */
export const TEXT_SCALES = { default: 17, large: 19, larger: 21 } as const
export type TextStep = keyof typeof TEXT_SCALES

const steps = Object.keys(TEXT_SCALES) as TextStep[]
const asStep = (value: unknown): TextStep => steps.find(step => step === value) ?? 'default'

const step = ref(asStep(localStorage.getItem(deviceKeys.textScale)))
const rootPx = computed(() => TEXT_SCALES[step.value])

function setStep(wanted: TextStep) {
  step.value = asStep(wanted)
  localStorage.setItem(deviceKeys.textScale, step.value)
  document.documentElement.style.setProperty('--lu-root-size', `${rootPx.value}px`)
}

/** How big the text of the whole app is on this device. */
export const useTextScale = () => ({ step: readonly(step), rootPx, steps, setStep })
