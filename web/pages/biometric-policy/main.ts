/*
 * Mounts the biometric data policy without naming a mount point.
 */
import { mountPage } from '#web/frame/mount.ts'
import BiometricPolicyPage from './BiometricPolicyPage.vue'

mountPage(BiometricPolicyPage)
