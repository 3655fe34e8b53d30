/*
 * Declares the Radevado page: its address, title, script modules, ground colour and body classes.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/radevado/',
  title: 'Radevado - Lumora',
  modules: 'game',
  moreModules: ['shared/utils/dialog', 'shared/utils/profile-cache', 'shared/utils/multiplayer-room'],
  ground: '#1c0a1e',
  bodyClass: 'dark game',
})
