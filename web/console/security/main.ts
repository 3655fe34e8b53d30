/*
 * Mounts the security page as soon as the module is loaded.
 */
import { mountConsole } from '../frame/mount.ts'
import SecurityPage from './SecurityPage.vue'

mountConsole(SecurityPage)
