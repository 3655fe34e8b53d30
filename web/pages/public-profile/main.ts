/*
 * Mounts the public profile page, leaving the mounting place to `mountPage`.
 */
import { mountPage } from '#web/frame/mount.ts'
import PublicProfilePage from './PublicProfilePage.vue'

mountPage(PublicProfilePage)
