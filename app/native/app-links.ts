import type { AppPlugin } from '@capacitor/app'
import { tabKeys } from '#core/storage/session.ts'
import { isNative, plugin } from './phone.ts'

/** A link can carry tokens and the key of a private live stream; they aren't kept here. */
const markOf = (address: string) => address.replace(/([?&#](?:\w*token|k)=)[^&#]*/g, '$1')
const followed = () => (sessionStorage.getItem(tabKeys.linksFollowed) ?? '').split('\n')
const remember = (marks: string[]) => sessionStorage.setItem(tabKeys.linksFollowed, marks.join('\n'))

/** Those that were followed since this page was loaded. */
let fresh: string[] = []
/** The page begins anew before anybody has arrived where they lead. */
export function followLinksAgain(): void {
  remember(followed().filter(mark => !fresh.includes(mark)))
}

/** Tells the links of the app's own scheme that the phone opens, first the one that it was started with. */
export function onAppLink(listener: (address: string) => void): () => void {
  if (!isNative()) return () => {}
  const app = plugin<AppPlugin>('App')
  const follow = (address: string) => {
    fresh = [...fresh, markOf(address)]
    remember([...followed(), markOf(address)])
    listener(address)
  }
  const listening = app.addListener('appUrlOpen', ({ url }) => follow(url))
  // The phone tells a link once more when it had to load the app's page anew: an iPhone the last one, Android the first.
  app.getLaunchUrl().then(
    start => start?.url && !followed().includes(markOf(start.url)) && follow(start.url),
    () => {},
  )
  return () => void listening.then(handle => handle.remove()).catch(() => {})
}
