/*
 * Mounts the loading page's component through the shared mounting helper.
 */
import { mountPage } from '#web/frame/mount.ts'
import LoadingLoginStatePage from './LoadingLoginStatePage.vue'

mountPage(LoadingLoginStatePage)
