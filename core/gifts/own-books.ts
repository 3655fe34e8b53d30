import { userIdOf } from '../session/claims.ts'
import type { giftKeys } from '../storage/gifts.ts'
import { sessionKeys } from '../storage/session.ts'
import { type Books, type ChangeBooks, newBooks } from './books.ts'

/** Milliseconds. A change takes next to none: whoever hasn't let go by then is asleep. */
const PATIENCE = 1000

/**
 * The books of whoever is signed in when they are first needed: on this device, for all of that person's windows. They
 * outlive the session, or somebody who signs out and in again would pay twice.
 */
export function paymentBooks(beginning: (typeof giftKeys)[keyof typeof giftKeys]): ChangeBooks {
  let owner: ReturnType<typeof userIdOf> = null
  /** What could not be stored lasts as long as the window. */
  let unstored: Books | undefined

  function read(key: string): Books {
    try {
      return unstored ?? { ...newBooks(), ...JSON.parse(localStorage.getItem(key) ?? '{}') }
    } catch {
      return newBooks()
    }
  }
  function write(key: string, books: Books) {
    try {
      localStorage.setItem(key, JSON.stringify(books))
      unstored = undefined
    } catch {
      unstored = books
    }
  }

  return change =>
    new Promise((resolve, reject) => {
      owner ??= userIdOf(localStorage.getItem(sessionKeys.accessToken))
      const key = beginning + owner
      function run() {
        try {
          const books = read(key)
          const before = JSON.stringify(books)
          const result = change(books)
          if (JSON.stringify(books) !== before) write(key, books)
          resolve(result)
        } catch (error) {
          reject(error)
        }
      }
      // Pages without a secure address have no locks.
      if (!navigator.locks) run()
      else navigator.locks.request(key, { signal: AbortSignal.timeout(PATIENCE) }, run).catch(run)
    })
}
