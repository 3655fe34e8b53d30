/*
 * Registers the onboarding screen, whose component is loaded by a dynamic import.
 */
import { screens } from '../boot/route-table.ts'

export default screens({ onboarding: () => import('./OnboardingView.vue') })
