import { computed } from 'vue'
import { fetchRisk } from '#core/chat/api.ts'
import { riskLook } from '#core/chat/risk.ts'
import type { ChatRiskContext } from '#core/records/chat.ts'
import { chatKeys } from '#core/storage/chat.ts'
import { ofConversation, sameOpening, whenOpened } from '../of-conversation.ts'
import { state } from '../state.ts'
import { timeline } from '../timeline/load.ts'

const own = ofConversation(() => ({
  chatRiskContext: null as ChatRiskContext | null,
  isBannerClosed: false,
  safetyStripDismissed: false,
  areTipsClosed: false,
}))

const isStored = (key: string) => localStorage.getItem(key) === '1'
function store(key: string) {
  try {
    localStorage.setItem(key, '1')
  } catch {
    // It comes back with the next opening.
  }
}

whenOpened(async ({ other_user_id }) => {
  const isSame = sameOpening()
  const context = await fetchRisk(other_user_id).catch(() => null)
  if (isSame() && context) own.chatRiskContext = context
})
const isRisky = computed(() => !!own.chatRiskContext && own.chatRiskContext.risk_level !== 'low')

/** What the service advises about the open conversation. It can be closed until the conversation is opened again. */
export const chatRiskBanner = computed(() => {
  const { risk_level, banner_text: text, show_persistent } = own.chatRiskContext ?? {}
  if (!isRisky.value || !text || own.isBannerClosed) return
  return { ...riskLook(risk_level), text, isPersistent: !!show_persistent }
})
export const dismissChatRiskBanner = () => {
  own.isBannerClosed = true
}

const stripKey = () => chatKeys.safetyDismissed + state.selectedConversation?.other_user_id
export const showSafetyStrip = computed(
  () => isRisky.value && !own.safetyStripDismissed && !isStored(stripKey()),
)
export function dismissSafetyStrip() {
  own.safetyStripDismissed = true
  store(stripKey())
}

/** People without a proper secure id are told apart by the other one. */
function tipsKey() {
  const { other_profile_secure_id = '', other_user_id } = state.selectedConversation ?? {}
  const id = /^[\da-f]{32}$/i.test(other_profile_secure_id) ? other_profile_secure_id : other_user_id
  return chatKeys.tipsDismissed + id
}
/** For whoever is about to write the first words. */
export const showSafetyTips = computed(
  () =>
    !timeline.loadingFirst &&
    !timeline.hasFailed &&
    !state.currentMessages.length &&
    !own.areTipsClosed &&
    !isStored(tipsKey()),
)
export function dismissSafetyTips() {
  own.areTipsClosed = true
  store(tipsKey())
}
