/*
 * Mounts the gift history page when this entry script runs.
 */
import { mountPage } from '#web/frame/mount.ts'
import GiftHistoryPage from './GiftHistoryPage.vue'

mountPage(GiftHistoryPage)
