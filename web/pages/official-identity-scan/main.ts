/*
 * Puts the ID scan page's component on screen through the shared mountPage.
 */
import { mountPage } from '#web/frame/mount.ts'
import IdScanPage from './IdScanPage.vue'

mountPage(IdScanPage)
