// How a large page is laid out
//
// A folder is a feature, with its rules, requests (`api.ts`), parts of the page and tests side by side. This page has
//   start          what happens in which order when the page opens, polls, what its address asks for
//   connection     the realtime connection, and what the page does about each event
//   conversations  the list, opening one, unread counts
//   timeline       the open thread: loading, days, reading, scrolling
//   games, gifts   challenges, and gifts that came
//   display        how a message of each kind looks, and its one-line preview
//   composer       what somebody writes, at once or for later, and whatever is on its way
//   calls          placing one, who may be called, and what this page says and does about a call
//   trays          gifts and date invitations that go out from above the composer
//   picker         emoji, GIFs, stickers
//   files, voice   what is uploaded, fetched, opened, recorded and played
//   actions        what can be done with one message
//   safety         alerts, advice, blocking
//
// - `state.ts` holds what several features read. Whatever only one of them needs stays in its folder.
// - Features import each other's functions. What one of them has to do whenever a conversation is opened or left, it
//   registers by itself (`of-conversation.ts`).
// - `MessagesPage.vue` puts the parts on the page; a feature with listeners or timers is a `use…` that it calls.
// - The script runs anew whenever the page is opened, so what a module holds is as old as the page.
import { mountPage } from '#web/frame/mount.ts'
import MessagesPage from './MessagesPage.vue'

mountPage(MessagesPage, '#main-content')
