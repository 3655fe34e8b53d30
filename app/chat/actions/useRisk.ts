import { computed, ref, shallowRef } from 'vue'
import { fetchRisk } from '#core/chat/api.ts'
import { riskLook } from '#core/chat/risk.ts'
import type { ChatRiskContext } from '#core/records/chat.ts'
import { chatKeys } from '#core/storage/chat.ts'

const UNKNOWN: ChatRiskContext = {
  risk_level: 'moderate',
  banner_text: 'Never share personal information, financial details, or meet somewhere unsafe.',
}

/** Advice that was closed stays closed for this person. */
function dismissal(key: string) {
  const isDismissed = ref(localStorage.getItem(key) === '1')
  function dismiss() {
    isDismissed.value = true
    try {
      localStorage.setItem(key, '1')
    } catch {
      // It comes back with the next opening.
    }
  }
  return { isDismissed, dismiss }
}

/** What the backend thinks of a conversation, and the advice that follows from it. */
export function useRisk(otherUserId: string) {
  const context = shallowRef<ChatRiskContext | null>(null)
  const isHidden = ref(false)
  const banner = dismissal(chatKeys.riskDismissed + otherUserId)
  const strip = dismissal(chatKeys.safetyDismissed + otherUserId)

  async function load() {
    try {
      const reply = await fetchRisk(otherUserId)
      if (reply?.banner_text) context.value = reply
    } catch {
      // What was known before holds.
      if (!banner.isDismissed.value) context.value ??= UNKNOWN
    }
  }

  return {
    load,
    risk: computed(() => {
      const { risk_level = 'low', banner_text = '', show_persistent = false } = context.value ?? {}
      if (!banner_text || isHidden.value || (banner.isDismissed.value && !show_persistent)) return null
      return {
        ...riskLook(risk_level),
        text: banner_text,
        isPersistent: show_persistent,
      }
    }),
    dismissRisk: banner.dismiss,
    /** The person wants no alerts. */
    hideRisk() {
      isHidden.value = true
    },
    hasSafetyStrip: computed(
      () => (context.value?.risk_level ?? 'low') !== 'low' && !strip.isDismissed.value,
    ),
    dismissStrip: strip.dismiss,
  }
}
