/*
 * Mounts the dashboard on `#app` and registers it for unmounting.
 */
import { mountConsole } from '../frame/mount.ts'
import DashboardPage from './DashboardPage.vue'

mountConsole(DashboardPage)
