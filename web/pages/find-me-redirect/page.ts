/*
 * Declares the members' address that leads on to the explorer's FindMe mode.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/findme/',
  title: 'Redirecting to FindMe…',
  modules: 'none',
  script: 'games-findme-redirect',
  leadsTo: '/explorer/?mode=findme',
  who: 'member',
})
