/*
 * Mounts the component of the home page.
 */
import { mountPage } from '#web/frame/mount.ts'
import HomePage from './HomePage.vue'

mountPage(HomePage)
