import { tabKeys } from '#core/storage/session.ts'

/** Notes that somebody wants to call this person: anybody can write a link that looks like that. */
export const markCall = (profileSecureId: string) =>
  sessionStorage.setItem(tabKeys.askedCall, profileSecureId)

/** Whether a page of ours has just asked for a call with this person. Good for once. */
export function takeCallMark(profileSecureId: string): boolean {
  const marked = sessionStorage.getItem(tabKeys.askedCall)
  sessionStorage.removeItem(tabKeys.askedCall)
  return marked !== null && marked === profileSecureId
}
