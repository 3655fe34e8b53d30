/*
 * Starts the forgotten-password page by mounting its Vue component.
 */
import { mountPage } from '#web/frame/mount.ts'
import ForgotPasswordPage from './ForgotPasswordPage.vue'

mountPage(ForgotPasswordPage)
