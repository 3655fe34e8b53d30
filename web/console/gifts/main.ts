/*
 * Starts the gifts page by handing its component to mountConsole.
 */
import { mountConsole } from '../frame/mount.ts'
import GiftsPage from './GiftsPage.vue'

mountConsole(GiftsPage)
