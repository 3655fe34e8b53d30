/*
 * Mounts the cookie policy page without naming a mount point.
 */
import { mountPage } from '#web/frame/mount.ts'
import CookiePolicyPage from './CookiePolicyPage.vue'

mountPage(CookiePolicyPage)
