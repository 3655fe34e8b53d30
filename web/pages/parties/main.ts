// The page is laid out as the messages page is: see `web/pages/messages/main.ts`. This one has
//   start     what happens in which order when the page opens, its views and their addresses, where the browser is
//   search    the filters, the search and its list
//   map       the same results on a map
//   party     a party's record and how it reads, its card and its row, sharing it, its host and their card
//   saved     hearts, and the parties that have one
//   detail    one party over the page, with its stories and photos
//   joining   what a guest does: asking, the entry gift, check-in, leaving
//   hosting   somebody's own parties, requests, broadcasts
//   edit      the form of a new party, or of one that changes
// What the service has, and whatever changes it, is in `core/parties/own-parties.ts`.
import { mountPage } from '#web/frame/mount.ts'
import PartiesPage from './PartiesPage.vue'

mountPage(PartiesPage)
