/*
 * Mounts the users page in the console's frame on loading.
 */
import { mountConsole } from '../frame/mount.ts'
import UsersPage from './UsersPage.vue'

mountConsole(UsersPage)
