import { mountStep } from '#web/live/start/mount-step.ts'
import SetupStep from './SetupStep.vue'

mountStep(1, SetupStep)
