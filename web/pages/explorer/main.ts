// The page is laid out as the messages page is: see `web/pages/messages/main.ts`. This one has
//   start    what happens in which order when the page opens, its two modes and their addresses, Escape
//   search   the search with its pages, and the record of a card
//   filters  the form of the search, at the side or in a sheet
//   deck     the cards: swipes, photos, likes and passes, the match
//   person   somebody opened from a card, and who may call from here
//   live     who is there now, saved searches, the boost, videos that play by themselves
//   contact  messages, calls, gifts before a call, and the wallet
//   bulk     one message or one invitation for many
//   map      people who are open to meet, and invitations to a game
import { mountPage } from '#web/frame/mount.ts'
import ExplorerPage from './ExplorerPage.vue'

mountPage(ExplorerPage, '#main-content')
