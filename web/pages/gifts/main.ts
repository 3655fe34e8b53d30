/*
 * Mounts the gift shop page when this entry script runs.
 */
import { mountPage } from '#web/frame/mount.ts'
import GiftsPage from './GiftsPage.vue'

mountPage(GiftsPage)
