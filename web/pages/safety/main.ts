/*
 * Mounts the safety tips page's component when the module runs.
 */
import { mountPage } from '#web/frame/mount.ts'
import SafetyPage from './SafetyPage.vue'

mountPage(SafetyPage)
