/*
 * Mounts the settings page as soon as this module loads.
 */
import { mountPage } from '#web/frame/mount.ts'
import SettingsPage from './SettingsPage.vue'

mountPage(SettingsPage)
