/*
 * Declares the microphone check, which asks for no shared modules.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/voice-waveform/',
  title: 'Microphone check',
  modules: 'none',
})
