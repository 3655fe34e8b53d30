import { ref } from 'vue'
import { useToast } from '#ui/useToast.ts'
import { fetchModeration, saveModeration } from './api.ts'

/** Whether the signed-in person wants to be told of suspicious messages. On, until somebody knows better. */
export function useModeration(onSwitchedOff: () => void) {
  const aiModerationEnabled = ref(true)
  const aiModeLoading = ref(false)

  async function read() {
    const settings = await fetchModeration().catch(() => null)
    if (!aiModeLoading.value) aiModerationEnabled.value = settings?.ai_moderation_enabled ?? true
  }
  void read()

  async function toggleAiModeration() {
    if (aiModeLoading.value) return
    const isOn = !aiModerationEnabled.value
    aiModeLoading.value = true
    try {
      await saveModeration({ ai_moderation_enabled: isOn })
      aiModerationEnabled.value = isOn
      if (!isOn) onSwitchedOff()
    } catch {
      useToast().show('Could not update setting', 'error')
    } finally {
      aiModeLoading.value = false
    }
  }

  return { aiModerationEnabled, aiModeLoading, toggleAiModeration }
}
