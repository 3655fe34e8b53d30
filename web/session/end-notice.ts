import { tabKeys } from '#core/storage/session.ts'

/** Leaves word for the sign-in page, since a notice on this page goes with it. */
export const leaveNotice = (text: string) => sessionStorage.setItem(tabKeys.endNotice, text)

/** What an ended session has left to say. It is said once. */
export function takeNotice(): string {
  const text = sessionStorage.getItem(tabKeys.endNotice) ?? ''
  sessionStorage.removeItem(tabKeys.endNotice)
  return text
}
