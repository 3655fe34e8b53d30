/*
 * Entry of the second sign-in step: mounts its component.
 */
import { mountPage } from '#web/frame/mount.ts'
import VerifyMfaPage from './VerifyMfaPage.vue'

mountPage(VerifyMfaPage)
