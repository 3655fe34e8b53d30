/*
 * Mounts the moderation page as soon as the module is loaded.
 */
import { mountConsole } from '../frame/mount.ts'
import ModerationPage from './ModerationPage.vue'

mountConsole(ModerationPage)
