import { shallowReactive } from 'vue'
import { useToast } from '#ui/useToast.ts'
import { alerts } from './alerts.ts'
import { fetchModeration, saveModeration } from './api.ts'

/** The person's setting: no alerts are shown while it is off. */
export const moderation = shallowReactive({ aiModerationEnabled: true, aiModerationLoading: false })

/** A failure leaves the alerts on. */
export async function loadModerationSettings() {
  const settings = await fetchModeration().catch(() => null)
  if (settings) moderation.aiModerationEnabled = settings.ai_moderation_enabled
}

export async function toggleAiModeration() {
  if (moderation.aiModerationLoading) return
  const ai_moderation_enabled = !moderation.aiModerationEnabled
  moderation.aiModerationLoading = true
  try {
    await saveModeration({ ai_moderation_enabled })
    moderation.aiModerationEnabled = ai_moderation_enabled
    if (!ai_moderation_enabled) alerts.messageAlerts = {}
  } catch {
    useToast().show('Could not update moderation setting. Try again.', 'error')
  }
  moderation.aiModerationLoading = false
}
