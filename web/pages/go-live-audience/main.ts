/*
 * Mounts the audience component as step 2 of going live.
 */
import { mountStep } from '#web/live/start/mount-step.ts'
import AudienceStep from './AudienceStep.vue'

mountStep(2, AudienceStep)
