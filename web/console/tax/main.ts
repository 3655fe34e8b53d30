/*
 * Mounts the tax page through the console's shared mounting function.
 */
import { mountConsole } from '../frame/mount.ts'
import TaxPage from './TaxPage.vue'

mountConsole(TaxPage)
