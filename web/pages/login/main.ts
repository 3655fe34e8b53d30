/*
 * Mounts the login page's component through the shared mounting helper.
 */
import { mountPage } from '#web/frame/mount.ts'
import LoginPage from './LoginPage.vue'

mountPage(LoginPage)
