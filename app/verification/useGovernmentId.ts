import { onScopeDispose, ref } from 'vue'
import { failureText, isDecided } from '#core/errors/unclear.ts'
import type { IdDocumentType } from '#core/records/verification.ts'
import { readDocumentStatus, sendDocument } from '#core/verification/api.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { useProfile } from '../session/useProfile.ts'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import { type ReviewState, readState } from './documents.ts'

/** Milliseconds between two looks at a review. */
const LOOK_EVERY = 4000
/** Milliseconds that the good news stays readable before the screen that asked comes back. */
const READ = 800
const READ_NOTICE = 900

type Step = 'loading' | 'intro' | 'id-type' | 'photo' | 'processing' | 'result'

/** One photo of a document, and the way of its review until it is decided. */
export function useGovernmentId(way: { hasAsker: boolean; goOnLater: (ms: number) => void }) {
  const { tap, notification } = useHaptics()
  const { ensureAuth, loadProfile } = useProfile()

  const step = ref<Step>('loading')
  /** What the backend holds of this person, whatever is done here. */
  const review = ref<ReviewState>('not_started')
  const type = ref<IdDocumentType | null>(null)
  const photo = ref('')
  /** How the photo that was sent here fares. */
  const result = ref<ReviewState>('not_started')
  const message = ref('')

  const isLeft = useIsLeft()
  let looking: ReturnType<typeof setInterval> | undefined
  /** Counts the answers to photos: a look from before the last one knows nothing of that photo. */
  let answers = 0
  const stopLooking = () => {
    clearInterval(looking)
    looking = undefined
  }
  onScopeDispose(stopLooking)

  async function open() {
    await ensureAuth()
    if (isLeft()) return
    const state = readState(await readDocumentStatus().catch(() => null))
    if (isLeft()) return
    review.value = state
    if (state !== 'pending' || !way.hasAsker) {
      step.value = 'intro'
      return
    }
    result.value = 'pending'
    step.value = 'result'
    keepLooking()
  }

  const keepLooking = () => {
    looking ??= setInterval(() => document.hidden || void look(), LOOK_EVERY)
  }

  /** What the person may do now has changed. */
  async function refreshRights() {
    await loadProfile(true)
    await useFeatureGates().renew()
  }

  async function look() {
    const known = answers
    const reply = await readDocumentStatus().catch(() => undefined)
    const isOutdated = known !== answers || step.value === 'processing'
    // Two looks may both bring the verdict.
    if (reply === undefined || isLeft() || isOutdated || result.value === 'approved') return
    review.value = readState(reply)
    if (review.value === 'approved') {
      stopLooking()
      result.value = 'approved'
      message.value = ''
      step.value = 'result'
      await refreshRights()
      if (isLeft() || !way.hasAsker) return
      void notification('success')
      useToast().show('Verification approved. Returning to your invitation.', 'success')
      way.goOnLater(READ_NOTICE)
    } else if (review.value === 'rejected') {
      stopLooking()
      result.value = 'rejected'
      message.value = 'Your verification was rejected. Please try again with a clearer government ID.'
    }
  }

  const isLooking = ref(false)
  async function lookNow() {
    isLooking.value = true
    await look()
    isLooking.value = false
  }

  async function submit() {
    if (!photo.value || !type.value || step.value === 'processing') return
    void tap()
    step.value = 'processing'
    try {
      const reply = await sendDocument({
        id_image: photo.value,
        document_type: type.value,
        format: 'base64',
      })
      // Also for somebody who has gone on: other screens show what is verified.
      await refreshRights()
      if (isLeft()) return
      answers++
      photo.value = ''
      result.value = readState(reply)
      message.value = reply?.message ?? ''
      review.value = result.value === 'approved' ? 'approved' : 'pending'
      void notification(result.value === 'approved' ? 'success' : 'warning')
      if (result.value !== 'approved') keepLooking()
      else {
        stopLooking()
        if (way.hasAsker) way.goOnLater(READ)
      }
    } catch (error) {
      if (isLeft()) return
      // Whoever had no network needn't take it again.
      if (isDecided(error)) photo.value = ''
      result.value = 'rejected'
      message.value = failureText(error, 'Failed to submit your document for verification')
      void notification('error')
    }
    step.value = 'result'
  }

  function tryAgain() {
    void tap()
    result.value = 'not_started'
    message.value = ''
    step.value = 'photo'
  }

  return { step, review, type, photo, result, message, isLooking, open, look, lookNow, submit, tryAgain }
}
