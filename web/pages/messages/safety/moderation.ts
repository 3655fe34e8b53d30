/*
 * Keeps the moderation setting, and empties the alerts once it is switched off. This module and
 * alerts.ts import each other, which works because both use the other's export only inside
 * functions that run later.
 */
import { computed } from 'vue'
import { fetchModeration, saveModeration } from '#core/chat/api.ts'
import { failureText } from '#core/errors/unclear.ts'
import { choice } from '#core/page/choice.ts'
import { reading } from '#core/page/reading.ts'
import { useToast } from '#ui/useToast.ts'
import { alerts } from './alerts.ts'

const saved = reading(async () => (await fetchModeration())?.ai_moderation_enabled ?? true)
const isOn = choice(saved, wish => saveModeration({ ai_moderation_enabled: wish }))

/** The person's setting: no alerts are shown while it is off. Until it is known, they are. */
export const isModerated = computed(() => isOn.value.value ?? true)
export const loadModerationSettings = () => saved.refresh()

export async function toggleAiModeration() {
  const wish = !isModerated.value
  try {
    // A choice that rejects skips the clearing, so a failed switch-off leaves the alerts in place.
    if ((await isOn.choose(wish)) && !wish) alerts.messageAlerts = {}
  } catch (error) {
    useToast().show(failureText(error, 'Could not update moderation setting. Try again.'), 'error')
  }
}
