/*
 * Makes the checklist component available to other scripts through `window`.
 */
import SafetyChecklist from './SafetyChecklist.vue'

window.SafetyChecklist = SafetyChecklist
