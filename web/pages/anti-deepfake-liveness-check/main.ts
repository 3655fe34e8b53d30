/*
 * Mounts the face check's component as the page's application.
 */
import { mountPage } from '#web/frame/mount.ts'
import LivenessPage from './LivenessPage.vue'

mountPage(LivenessPage)
