import type { AppPlugin } from '@capacitor/app'
import { tabKeys } from '#core/storage/session.ts'
import { isNative, plugin } from './phone.ts'

/** Tells the links of the app's own scheme that the phone opens, first the one that it was started with. */
export function onAppLink(listener: (address: string) => void): () => void {
  if (!isNative()) return () => {}
  const app = plugin<AppPlugin>('App')
  const follow = (address: string) => {
    sessionStorage.setItem(tabKeys.linkFollowed, address)
    listener(address)
  }
  const listening = app.addListener('appUrlOpen', ({ url }) => follow(url))
  // The phone tells the last link once more when it had to load the app's page anew.
  app.getLaunchUrl().then(
    start => start?.url && start.url !== sessionStorage.getItem(tabKeys.linkFollowed) && follow(start.url),
    () => {},
  )
  return () => void listening.then(handle => handle.remove()).catch(() => {})
}
