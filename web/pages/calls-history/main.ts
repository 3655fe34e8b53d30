/*
 * Mounts the call history page into the element `#main-content`.
 */
import { mountPage } from '#web/frame/mount.ts'
import CallHistoryPage from './CallHistoryPage.vue'

mountPage(CallHistoryPage, '#main-content')
