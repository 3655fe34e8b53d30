/*
 * Mounts the account page's component as the page's application.
 */
import { mountPage } from '#web/frame/mount.ts'
import AccountPage from './AccountPage.vue'

mountPage(AccountPage)
