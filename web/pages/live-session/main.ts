// A folder is a feature, with its rules, actions and parts of the page side by side:
//   session   the session's record, read and kept fresh, and the stage that shows it
//   app       the ways into the phone app, where the stream is watched, and the link to a private session
//   room      the connection: who is let in, and what is told while it is lost
//   chat      what is said in the room
//   gifts     gifts to the host
//   goal      what everybody gives to together, and how it is celebrated
//   vip       paid requests to the host
//   ended     what is left after the end
import { mountPage } from '#web/frame/mount.ts'
import LiveSessionPage from './LiveSessionPage.vue'

mountPage(LiveSessionPage)
