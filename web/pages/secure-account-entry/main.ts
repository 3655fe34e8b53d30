/*
 * Mounts the account entry page as soon as this module loads.
 */
import { mountPage } from '#web/frame/mount.ts'
import AccountEntryPage from './AccountEntryPage.vue'

mountPage(AccountEntryPage)
