/*
 * Mounts the account review page as soon as this module loads.
 */
import { mountPage } from '#web/frame/mount.ts'
import ReviewPage from './ReviewPage.vue'

mountPage(ReviewPage)
