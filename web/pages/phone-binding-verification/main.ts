/*
 * Mounts the page for binding a phone during registration.
 */
import { mountPage } from '#web/frame/mount.ts'
import PhoneBindingPage from './PhoneBindingPage.vue'

mountPage(PhoneBindingPage)
