/*
 * Mounts the notifications page in the element with the id main-content.
 */
import { mountPage } from '#web/frame/mount.ts'
import NotificationsPage from './NotificationsPage.vue'

mountPage(NotificationsPage, '#main-content')
