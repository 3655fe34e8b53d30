/*
 * Mounts the tax profile page as soon as this module loads.
 */
import { mountPage } from '#web/frame/mount.ts'
import TaxProfilePage from './TaxProfilePage.vue'

mountPage(TaxProfilePage)
