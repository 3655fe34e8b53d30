import type { OwnProfile } from '../records/profile.ts'

/** Whether a national number, however it is written, is confirmed as somebody's own. */
export const isOwnPhone = (me: OwnProfile | null | undefined, phone: string): boolean =>
  !!me?.phone_verified && !!me.phone?.replace(/\D/g, '').endsWith(phone.replace(/\D/g, ''))

/** The same for an address. */
export const isOwnEmail = (me: OwnProfile | null | undefined, email: string): boolean =>
  !!me?.email_verified && me.email === email.toLowerCase()
