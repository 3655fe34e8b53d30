/*
 * Mounts the matches page's component through the shared mounting helper.
 */
import { mountPage } from '#web/frame/mount.ts'
import MatchesPage from './MatchesPage.vue'

mountPage(MatchesPage)
