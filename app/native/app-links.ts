import type { AppPlugin } from '@capacitor/app'
import { tabKeys } from '#core/storage/session.ts'
import { isNative, plugin } from './phone.ts'

/** Tells the links of the app's own scheme that the phone opens, first the one that it was started with. */
export function onAppLink(listener: (address: string) => void): () => void {
  if (!isNative()) return () => {}
  const app = plugin<AppPlugin>('App')
  const listening = app.addListener('appUrlOpen', ({ url }) => listener(url))
  if (!sessionStorage.getItem(tabKeys.linksFollowed))
    app.getLaunchUrl().then(
      start => start?.url && listener(start.url),
      () => {},
    )
  return () => void listening.then(handle => handle.remove()).catch(() => {})
}
