import { isPersonal } from '../storage/personal.ts'

/** Erases what this browser holds of whoever was signed in, except for the given keys. */
export function forgetPerson(except: readonly string[] = []) {
  for (const storage of [localStorage, sessionStorage])
    for (const key of Object.keys(storage))
      if (isPersonal(key) && !except.includes(key)) storage.removeItem(key)
}
