/*
 * Default-exports the settings of the game's page: address, title, colours and classes.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/poke/',
  title: 'Poke Em - Lumora',
  modules: 'game',
  ground: '#000000',
  themeTransitions: true,
  bodyClass: 'dark game fills-window',
})
