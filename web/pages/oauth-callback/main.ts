import { mountPage } from '#web/lib/mount.ts'
import OauthCallbackPage from './OauthCallbackPage.vue'

mountPage(OauthCallbackPage)
