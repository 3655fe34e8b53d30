/*
 * Mounts the privacy page's Vue component through the shared `mountPage`.
 */
import { mountPage } from '#web/frame/mount.ts'
import YourPrivacyPage from './YourPrivacyPage.vue'

mountPage(YourPrivacyPage)
