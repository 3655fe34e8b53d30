/*
 * Mounts the moderation history page through the console's shared mounting function.
 */
import { mountConsole } from '../frame/mount.ts'
import HistoryPage from './HistoryPage.vue'

mountConsole(HistoryPage)
