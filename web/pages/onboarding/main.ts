/*
 * Puts the onboarding page's component on screen through the shared mountPage.
 */
import { mountPage } from '#web/frame/mount.ts'
import OnboardingPage from './OnboardingPage.vue'

mountPage(OnboardingPage)
