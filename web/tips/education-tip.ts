/*
 * Publishes the tip component on `window`, reachable without an import.
 */
import EducationTip from './EducationTip.vue'

window.EducationTip = EducationTip
