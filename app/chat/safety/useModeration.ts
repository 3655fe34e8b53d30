/*
 * Shares one reading of the moderation setting among its users, refreshes it with each call of
 * `useModeration`, and reports back when somebody has switched it off.
 */
import { computed } from 'vue'
import { fetchModeration, saveModeration } from '#core/chat/api.ts'
import { failureText } from '#core/errors/unclear.ts'
import { choice } from '#core/page/choice.ts'
import { reading } from '#core/page/reading.ts'
import { useToast } from '#ui/useToast.ts'

const saved = reading(async () => (await fetchModeration())?.ai_moderation_enabled ?? true)
const isOn = choice(saved, wish => saveModeration({ ai_moderation_enabled: wish }))

/** Whether the signed-in person wants to be told of suspicious messages. On, until somebody knows better. */
export function useModeration(onSwitchedOff: () => void) {
  void saved.refresh()
  // An unknown value counts as on, so alerts show while the setting is still loading.
  const aiModerationEnabled = computed(() => isOn.value.value ?? true)

  async function toggleAiModeration() {
    const wish = !aiModerationEnabled.value
    try {
      // The callback runs only after the choice has gone through, and only for switching off. A
      // failure ends in a toast and leaves the caller's alerts alone.
      if ((await isOn.choose(wish)) && !wish) onSwitchedOff()
    } catch (error) {
      useToast().show(failureText(error, 'Could not update setting'), 'error')
    }
  }

  return { aiModerationEnabled, toggleAiModeration }
}
