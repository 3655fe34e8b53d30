import type { IdDocumentType, IdVerificationStatus } from '#core/records/verification.ts'
import { refuse, slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { bytesOf, sizeOf } from './pictures.ts'
import { verdict } from './trust.ts'

const REVIEW_MS = 6000
/** Pixels of the longer side, below which nobody could read a document. */
const READABLE = 240
const RETAKES = 3
const DAY = 24 * 3600_000
export const DOCUMENTS: IdDocumentType[] = ['passport', 'drivers_license', 'national_id']

type State = Omit<IdVerificationStatus, 'retries_remaining' | 'retry_count' | 'retry_reset_at'>
const statesOf = slot(() => new Map<number, State>())
/** When people asked for another try, oldest first. */
const retakesOf = slot(() => new Map<number, number[]>())

const recentRetakes = (world: World, { user_id }: Person) =>
  (retakesOf(world).get(user_id) ?? []).filter(time => time > world.now() - DAY)

/** How the check of somebody's document stands. */
export function documentState(world: World, person: Person): IdVerificationStatus {
  const retakes = recentRetakes(world, person)
  const state: State = person.profile.is_verified_identity
    ? { status: 'approved', message: 'Your identity is verified.' }
    : (statesOf(world).get(person.user_id) ?? { status: 'not_started' })
  return {
    ...state,
    retry_count: retakes.length,
    retries_remaining: RETAKES - retakes.length,
    retry_reset_at: retakes.length < RETAKES ? null : new Date(retakes[0]! + DAY).toISOString(),
  }
}

/** Takes photos of a document. Too small ones are refused at once, all others approved after a short review. */
export function reviewDocument(world: World, person: Person, photos: string[]): IdVerificationStatus {
  const states = statesOf(world)
  if (documentState(world, person).status === 'approved' || states.get(person.user_id)?.status === 'pending')
    return documentState(world, person)
  const sizes = photos.map(photo => sizeOf(bytesOf(photo)))
  if (sizes.some(size => size && Math.max(size.width, size.height) < READABLE))
    states.set(person.user_id, {
      status: 'rejected',
      message: 'This photo is too small to read. Please take it from closer.',
      rejection_reason: 'Image quality: the photo is too small',
      retryable: true,
    })
  else {
    const pending: State = {
      status: 'pending',
      message: 'Your document is being reviewed.',
      auto_approved: false,
    }
    states.set(person.user_id, pending)
    world.after(REVIEW_MS, () => states.get(person.user_id) === pending && verdict(world, person, 'gov_id'))
  }
  return documentState(world, person)
}

/** Clears a refused document away, so that the person can begin again. */
export function retakeDocument(world: World, person: Person) {
  const retakes = recentRetakes(world, person)
  if (retakes.length >= RETAKES)
    throw refuse(429, { message: 'That was the third retake today. Please try again tomorrow.' })
  retakesOf(world).set(person.user_id, [...retakes, world.now()])
  statesOf(world).delete(person.user_id)
}
