/*
 * Mounts the page that sign-in returns to, without naming an element.
 */
import { mountPage } from '#web/frame/mount.ts'
import OauthCallbackPage from './OauthCallbackPage.vue'

mountPage(OauthCallbackPage)
