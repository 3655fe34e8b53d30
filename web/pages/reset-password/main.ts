/*
 * Mounts the component for choosing a new password on load.
 */
import { mountPage } from '#web/frame/mount.ts'
import ResetPasswordPage from './ResetPasswordPage.vue'

mountPage(ResetPasswordPage)
