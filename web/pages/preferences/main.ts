/*
 * Mounts the preferences page into the element main-content.
 */
import { mountPage } from '#web/frame/mount.ts'
import PreferencesPage from './PreferencesPage.vue'

mountPage(PreferencesPage, '#main-content')
