/*
 * Declares the page of the game: its address, title, script modules, ground colour and body
 * classes.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/snake-arena/',
  title: 'Riduv Adedo - Lumora',
  modules: 'game',
  moreModules: ['shared/utils/dialog', 'shared/utils/profile-cache', 'shared/utils/multiplayer-room'],
  ground: '#08040e',
  bodyClass: 'dark game fills-window',
})
