/*
 * Entry of the retake page: mounts its component.
 */
import { mountPage } from '#web/frame/mount.ts'
import RetakePage from './RetakePage.vue'

mountPage(RetakePage)
