/*
 * Declares the game page's address, title, modules, ground colour and body classes.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/mini-golf/',
  title: 'Glow Golf - Lumora',
  modules: 'game',
  ground: '#0a040a',
  bodyClass: 'dark game',
})
