/*
 * Mounts the safety commitment page's component when the module runs.
 */
import { mountPage } from '#web/frame/mount.ts'
import SafetyPrimerPage from './SafetyPrimerPage.vue'

mountPage(SafetyPrimerPage)
