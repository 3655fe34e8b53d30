import { type Component, h } from 'vue'
import { mountPage } from '#web/frame/mount.ts'
import StepPage from './StepPage.vue'

/** Starts the page of one of the steps, with what is to be chosen there. */
export const mountStep = (step: 1 | 2 | 3, content: Component) =>
  mountPage(() => h(StepPage, { step }, { default: () => h(content) }))
