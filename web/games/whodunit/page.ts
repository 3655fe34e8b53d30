/*
 * Defines the game's page: its address, title, modules, body class and ground colour.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/whodunit/',
  title: 'Whodunit — Lumora',
  modules: 'game',
  moreModules: ['games-whodunit-i18n'],
  bodyClass: 'dark game',
  ground: '#0d0710',
})
