/*
 * Derives the class, title and text of a banner from the shared tax status. While the status is
 * empty or gives no notice, all three are empty strings.
 */
import { computed } from 'vue'
import { taxNotice } from '#core/gifts/tax-notice.ts'
import { taxStatus } from '../own-gifts.ts'

const classes = {
  blocked: 'tax-status-banner--blocked',
  warning: 'tax-status-banner--warning',
  progress: 'tax-status-banner--info',
}
const notice = computed(() => (taxStatus.value.value ? taxNotice(taxStatus.value.value) : undefined))

export const taxBannerClass = computed(() => (notice.value ? classes[notice.value.state] : ''))
export const taxBannerTitle = computed(() => notice.value?.title ?? '')
export const taxBannerCopy = computed(() => notice.value?.text ?? '')
