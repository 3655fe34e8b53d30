/*
 * Mounts the authenticator setup page as soon as the module is loaded.
 */
import { mountConsole } from '../frame/mount.ts'
import SetupPage from './SetupPage.vue'

mountConsole(SetupPage)
