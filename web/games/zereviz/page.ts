/*
 * Declares the game's page: its address, title, script modules, ground colour and body classes.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/zereviz/',
  title: 'Ridorov Udiv-Aza — Lumora',
  modules: 'game',
  moreModules: ['games-zereviz-i18n'],
  ground: '#1d0b26',
  bodyClass: 'dark game',
})
