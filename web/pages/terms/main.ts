/*
 * Mounts the terms page as soon as this module loads.
 */
import { mountPage } from '#web/frame/mount.ts'
import TermsPage from './TermsPage.vue'

mountPage(TermsPage)
