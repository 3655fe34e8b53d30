/*
 * Joins a title to the Vue component that shows it.
 */
import type { Subject } from '../subject.ts'
import SelectWidgets from './SelectWidgets.vue'

export default { title: 'Select', widgets: SelectWidgets } satisfies Subject
