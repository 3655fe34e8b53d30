/*
 * Hands the settings of the game's page to definePage.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/sling-arrow/',
  title: 'Sling Arrow - Lumora',
  modules: 'game',
  bodyClass: 'game fills-window',
  themeTransitions: true,
})
