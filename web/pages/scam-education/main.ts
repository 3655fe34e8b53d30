/*
 * Mounts the scam awareness page's component when the module runs.
 */
import { mountPage } from '#web/frame/mount.ts'
import ScamEducationPage from './ScamEducationPage.vue'

mountPage(ScamEducationPage)
