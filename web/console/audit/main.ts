/*
 * Mounts the audit page in the frame that console pages share.
 */
import { mountConsole } from '../frame/mount.ts'
import AuditPage from './AuditPage.vue'

mountConsole(AuditPage)
