import { mountPage } from '#web/lib/mount.ts'
import LoginPage from './LoginPage.vue'

mountPage(LoginPage)
