/*
 * Mounts the tax documents page as soon as this module loads.
 */
import { mountPage } from '#web/frame/mount.ts'
import TaxDocumentsPage from './TaxDocumentsPage.vue'

mountPage(TaxDocumentsPage)
