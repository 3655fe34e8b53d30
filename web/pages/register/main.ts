/*
 * Mounts the registration page's component as soon as the module runs.
 */
import { mountPage } from '#web/frame/mount.ts'
import RegisterPage from './RegisterPage.vue'

mountPage(RegisterPage)
