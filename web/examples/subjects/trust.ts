/*
 * Presents the trust widgets under a title, without any buttons.
 */
import type { Subject } from '../subject.ts'
import TrustWidgets from './TrustWidgets.vue'

export default { title: 'Trust tiers', widgets: TrustWidgets } satisfies Subject
