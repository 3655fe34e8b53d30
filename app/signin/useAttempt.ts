import { readonly, ref } from 'vue'
import { useLater } from '#ui/useLater.ts'
import { useHaptics } from '../native/haptics.ts'

/** What a sign-in form says about its last attempt: an error in words, or a pause after too many of them. */
export function useAttempt() {
  const { notification } = useHaptics()
  const later = useLater()
  const error = ref('')
  const shaking = ref(false)
  const pause = ref<{ id: number; seconds: number | null } | null>(null)
  let pauses = 0
  let errors = 0

  /** Without a shake: for what the form says anyway. */
  function tell(text: string) {
    error.value = text
  }
  function showError(text: string) {
    const shown = ++errors
    tell(text)
    shaking.value = true
    void notification('error')
    later(() => {
      if (shown === errors) shaking.value = false
    }, 600)
  }
  function showPause(seconds: number | null) {
    error.value = ''
    pause.value = { id: ++pauses, seconds }
    void notification('warning')
  }
  /** Whether the form has to wait; tells the finger so. */
  function isPaused(): boolean {
    if (pause.value) void notification('warning')
    return !!pause.value
  }
  const clearError = () => tell('')
  const endPause = () => {
    pause.value = null
  }

  return {
    error: readonly(error),
    shaking: readonly(shaking),
    pause: readonly(pause),
    tell,
    showError,
    showPause,
    isPaused,
    clearError,
    endPause,
  }
}
export type Attempt = ReturnType<typeof useAttempt>
