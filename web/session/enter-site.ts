import { takeWantedPlace } from '#core/page/wanted-place.ts'
import { whoIsHere } from './tokens.ts'

/** Leads somebody who is signed in, and through with all first steps, to where they wanted to go, or home. Nobody comes back here. */
export function enterSite() {
  const { NavigationUtils } = window
  const wanted = takeWantedPlace(whoIsHere())
  if (NavigationUtils?.isSafeRedirectUrl?.(wanted)) location.replace(wanted)
  else if (NavigationUtils?.replaceTo) NavigationUtils.replaceTo('home')
  else location.replace('/home/')
}
