import { computed } from 'vue'
import { taxNotice } from '#core/gifts/tax-notice.ts'
import { state } from '../state.ts'

const classes = {
  blocked: 'tax-status-banner--blocked',
  warning: 'tax-status-banner--warning',
  progress: 'tax-status-banner--info',
}
const notice = computed(() => (state.taxStatus ? taxNotice(state.taxStatus) : undefined))

export const taxBannerClass = computed(() => (notice.value ? classes[notice.value.state] : ''))
export const taxBannerTitle = computed(() => notice.value?.title ?? '')
export const taxBannerCopy = computed(() => notice.value?.text ?? '')
