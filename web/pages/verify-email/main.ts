/*
 * Entry of the email confirmation page: mounts its component.
 */
import { mountPage } from '#web/frame/mount.ts'
import VerifyEmailPage from './VerifyEmailPage.vue'

mountPage(VerifyEmailPage)
