/*
 * Mounts the review component as step 3 of going live.
 */
import { mountStep } from '#web/live/start/mount-step.ts'
import ReviewStep from './ReviewStep.vue'

mountStep(3, ReviewStep)
