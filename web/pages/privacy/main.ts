import { mountPage } from '#web/frame/mount.ts'
import PrivacyPage from './PrivacyPage.vue'

mountPage(PrivacyPage)
