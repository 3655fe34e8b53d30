/*
 * Hands one Vue component and its title on as a subject.
 */
import type { Subject } from '../subject.ts'
import ControlWidgets from './ControlWidgets.vue'

export default { title: 'Controls', widgets: ControlWidgets } satisfies Subject
