import type { AppPlugin } from '@capacitor/app'
import { tabKeys } from '#core/storage/session.ts'
import { isNative, plugin } from './phone.ts'

/** A link can carry the tokens of a sign-in; they aren't kept here. */
const markOf = (address: string) => address.replace(/([?&](?:refresh_)?token=)[^&#]*/g, '$1')
const followed = (): string[] => JSON.parse(sessionStorage.getItem(tabKeys.linksFollowed) ?? '[]')

/** Tells the links of the app's own scheme that the phone opens, first the one that it was started with. */
export function onAppLink(listener: (address: string) => void): () => void {
  if (!isNative()) return () => {}
  const app = plugin<AppPlugin>('App')
  const follow = (address: string) => {
    sessionStorage.setItem(tabKeys.linksFollowed, JSON.stringify([...followed(), markOf(address)]))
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
