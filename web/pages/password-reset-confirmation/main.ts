/*
 * Mounts ResetSentPage and brings in its fallback styles.
 */
import { mountPage } from '#web/frame/mount.ts'
import ResetSentPage from './ResetSentPage.vue'
import './fallback.css'

mountPage(ResetSentPage)
