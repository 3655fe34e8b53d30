/*
 * Mounts the trust center page as soon as this module loads.
 */
import { mountPage } from '#web/frame/mount.ts'
import TrustCenterPage from './TrustCenterPage.vue'

mountPage(TrustCenterPage)
