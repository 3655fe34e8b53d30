/*
 * Lists the tip widgets as a subject without any buttons.
 */
import type { Subject } from '../subject.ts'
import TipWidgets from './TipWidgets.vue'

export default { title: 'Tips', widgets: TipWidgets } satisfies Subject
