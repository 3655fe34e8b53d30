/*
 * Mounts the administrators' page in the frame that console pages share.
 */
import { mountConsole } from '../frame/mount.ts'
import AdminsPage from './AdminsPage.vue'

mountConsole(AdminsPage)
