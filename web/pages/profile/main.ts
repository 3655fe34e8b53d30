// The person's own profile
//   start   what happens in which order when the page opens, and the way back to a page that sent somebody here
//   form    the fields and the interests: filling, saving, discarding
//   photos  the photos, and the lightbox, which stands in `body.html` beside the application
//   visual  what plays on the person's card in the explorer
import { mountPage } from '#web/frame/mount.ts'
import ProfilePage from './ProfilePage.vue'
import './photos/lightbox.css'

mountPage(ProfilePage, '#main-content')
