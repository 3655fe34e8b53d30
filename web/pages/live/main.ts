/*
 * Starts the live page by handing its component to `mountPage`.
 */
import { mountPage } from '#web/frame/mount.ts'
import LivePage from './LivePage.vue'

mountPage(LivePage)
