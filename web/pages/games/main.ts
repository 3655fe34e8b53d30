/*
 * Starts the games page by mounting its root component.
 */
import { mountPage } from '#web/frame/mount.ts'
import GamesPage from './GamesPage.vue'

mountPage(GamesPage)
