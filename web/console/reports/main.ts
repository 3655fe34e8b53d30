/*
 * Mounts the reports page as soon as the module is loaded.
 */
import { mountConsole } from '../frame/mount.ts'
import ReportsPage from './ReportsPage.vue'

mountConsole(ReportsPage)
