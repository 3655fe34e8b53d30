import { mountPage } from '#web/lib/mount.ts'
import ForgotPasswordPage from './ForgotPasswordPage.vue'

mountPage(ForgotPasswordPage)
