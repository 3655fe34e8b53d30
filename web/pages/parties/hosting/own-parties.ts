import type { ApiErrorShape } from '#core/globals/session.ts'
import type { MyPartiesReply } from '#core/records/parties.ts'
import { isUnanswered } from '#web/session/renew.ts'
import { keepToken, storedToken } from '#web/session/tokens.ts'
import { upToDate } from '../party/records.ts'
import { state } from '../state.ts'
import { fetchMyParties } from './api.ts'

const none = (): Required<MyPartiesReply> => ({ hosted_parties: [], invited_parties: [] })

/** Raised by every reading: the answers to earlier ones are dropped. */
let latest = 0

/** Reads the parties that somebody hosts, and those they go to. Without an answer, those that were there stay. */
export async function loadMyParties() {
  const { partyMap } = state
  const mine = ++latest
  const began = Date.now()
  const token = storedToken()
  if (!token) {
    partyMap.myParties = none()
    return
  }
  let found = none()
  try {
    await upToDate(async () => {
      found = await fetchMyParties()
      return [...found.hosted_parties, ...found.invited_parties]
    })
    if (mine !== latest) return
    partyMap.myParties = found
    partyMap.myPartiesFailed = false
  } catch (error) {
    if (mine !== latest) return
    // The session is over: the next thing that needs one leads to the sign-in.
    const isOver = (error as ApiErrorShape).status === 401 && !isUnanswered(began) && storedToken() === token
    if (isOver) {
      window.ProfileCache?.clearCache()
      keepToken('jwt', null)
      partyMap.myParties = none()
    }
    partyMap.myPartiesFailed = true
    console.error('Error loading own parties:', error)
  }
}
