import { computed, ref, useTemplateRef } from 'vue'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useLater } from '#ui/useLater.ts'
import { useReturn } from '#web/frame/useReturn.ts'
import { goTo } from '#web/navigation/go-to.ts'
import type CodeBoxes from './CodeBoxes.vue'

const CODE_LENGTH = 6
/** Milliseconds to read that a code was right. */
const GREETING = 1500

export const goHome = () => goTo('home', undefined, '/')

/**
 * A page that checks a code from its boxes (`ref="boxes"`) and then leads on. `send` throws what went wrong, in words,
 * and with a cause where there was no answer.
 */
export function useCodeCheck(send: (code: string) => Promise<string>, goOn: () => unknown = goHome) {
  const code = ref('')
  const error = ref('')
  const success = ref('')
  const submitting = ref(false)
  /** The code is used up: nothing is sent any more. */
  const isDone = ref(false)
  const boxes = useTemplateRef<InstanceType<typeof CodeBoxes>>('boxes')
  const later = useLater()
  const isLeft = useIsLeft()
  const canCheck = computed(() => code.value.length === CODE_LENGTH && !submitting.value && !isDone.value)

  /** Shows one line at a time. */
  function say(words: { error?: string; success?: string } = {}) {
    error.value = words.error ?? ''
    success.value = words.success ?? ''
  }

  async function check() {
    if (!canCheck.value) return
    submitting.value = true
    say()
    try {
      const words = await send(code.value)
      if (isLeft()) return
      isDone.value = true
      boxes.value?.showSuccessState()
      say({ success: words })
      later(goOn, GREETING)
    } catch (cause) {
      if (isLeft()) return
      const { message, cause: lost } = cause as Error
      say({ error: message })
      // Without an answer nobody has looked at the code: it stays for the next try.
      if (!lost) boxes.value?.showErrorShake()
    } finally {
      submitting.value = false
    }
  }

  useReturn(() => {
    isDone.value = false
    say()
    boxes.value?.clearAllDigits()
  })
  return { code, error, success, submitting, canCheck, boxes, say, check }
}
