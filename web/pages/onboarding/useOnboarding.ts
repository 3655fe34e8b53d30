import { onMounted, onUnmounted, reactive, ref } from 'vue'
import { OFFLINE } from '#core/errors/offline.ts'
import { whenBack } from '#core/page/when-back.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { isWhole, keptBirthday } from '#core/signup/birthday.ts'
import { registrationKeys } from '#core/storage/registration.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useLater } from '#ui/useLater.ts'
import { useToast } from '#ui/useToast.ts'
import { useReturn } from '#web/frame/useReturn.ts'
import { enterSite } from '#web/session/enter-site.ts'
import { birthdayOf, blankAnswers, calculatedAge, genderChoice, genders, interests } from './answers.ts'
import { savePreferences, saveProfile } from './api.ts'
import { useProfilePhoto } from './useProfilePhoto.ts'

/** Milliseconds to read the closing words. */
const GREETING = 1500

/** A step that can't be saved as it is: says what to do about it. */
class Missing extends Error {}

/** The three steps that complete a newcomer's profile, and what follows them. */
export function useOnboarding() {
  const { show, showOnce, clear } = useToast()
  const later = useLater()
  const isLeft = useIsLeft()
  const photo = useProfilePhoto()
  const answers = reactive(blankAnswers())
  const currentStep = ref<1 | 2 | 3>(1)
  const transitionName = ref<'slide-left' | 'slide-right'>('slide-left')
  /** Who is here isn't known yet, or they are led on. */
  const loading = ref(true)
  /** There was no answer. Without the profile, what it holds already would be asked for again. */
  const failed = ref(false)
  const saving = ref(false)
  const showSafetyPrimer = ref(false)
  const showCompletion = ref(false)
  const birthdayLocked = ref(false)
  const ageVerified = ref(false)
  /** As the service knows it. */
  let profile: Partial<OwnProfile> = {}

  async function start() {
    loading.value = true
    failed.value = false
    try {
      const found = await window.ProfileCache?.ensureAuthenticated()
      if (isLeft()) return
      if (!found) {
        // Otherwise the sign-in is on its way.
        failed.value = !window.ProfileCache?._redirecting
        return
      }
      if (found.onboarding_completed || localStorage.getItem(sessionKeys.onboardingCompleted)) {
        localStorage.setItem(sessionKeys.onboardingCompleted, '1')
        enterSite()
        return
      }
      fillIn(found)
    } catch (error) {
      console.error('[Onboarding] The profile could not be read:', error)
    }
    loading.value = false
  }

  function fillIn(found: OwnProfile) {
    profile = { ...found }
    ageVerified.value = !!found.age_verified
    answers.nickname = found.nick_name || ''
    answers.bio = found.bio || ''
    answers.gender = genderChoice(found.gender || '')
    answers.lookingFor = found.looking_for || ''
    answers.minAge = found.min_age || answers.minAge
    answers.maxAge = found.max_age || answers.maxAge
    answers.distance = found.max_distance || answers.distance
    photo.showPhotoOf(found)
    const birthday = keptBirthday(localStorage.getItem(registrationKeys.birthday))
    if (!birthday) return
    Object.assign(answers, {
      birthYear: birthday.year,
      birthMonth: birthday.month,
      birthDay: birthday.day,
    })
    birthdayLocked.value = true
  }

  function showStep(step: number, transition: typeof transitionName.value) {
    transitionName.value = transition
    currentStep.value = step as 1 | 2 | 3
  }

  /** Sends something; what went wrong is said in the service's words, if it has any. */
  const send = (work: Promise<unknown>, failure: string) =>
    work.catch((error: unknown) => {
      throw new Error(window.ApiUtils?.friendlyError(error, failure) ?? failure)
    })

  async function saveStep1() {
    const { nickname, bio } = answers
    if (nickname.trim().length < 2) throw new Missing('Please enter a nickname (at least 2 characters)')
    if (!photo.photoFile.value && !photo.photoPreview.value)
      throw new Missing('Please add a profile photo to continue')
    await send(photo.sendPhoto(), 'Photo upload failed')
    const changes = {
      ...(nickname !== profile.nick_name && { nick_name: nickname }),
      ...(bio && bio !== profile.bio && { bio }),
    }
    if (!Object.keys(changes).length) return
    await send(saveProfile(changes), 'Profile update failed')
    Object.assign(profile, changes)
  }

  async function saveStep2() {
    const { gender, lookingFor } = answers
    if (!isWhole(birthdayOf(answers))) throw new Missing('Please select your full birthday')
    const age = calculatedAge(answers)
    if (age === null) throw new Missing('You must be at least 18 years old')
    const changes = {
      age,
      ...(gender && { gender: genders[gender] ?? gender }),
      ...(lookingFor && { looking_for: lookingFor }),
    }
    await send(saveProfile(changes), 'Information update failed')
    ageVerified.value = true
    localStorage.removeItem(registrationKeys.birthday)
  }

  async function saveStep3() {
    const { interestedIn, minAge, maxAge, distance } = answers
    const preferences = {
      ...(interestedIn && { preferred_gender: interests[interestedIn] ?? interestedIn }),
      min_age: Math.trunc(minAge),
      max_age: Math.trunc(maxAge),
      max_distance: Math.trunc(distance),
    }
    await send(savePreferences(preferences), 'Preferences update failed')
  }

  const save = { 1: saveStep1, 2: saveStep2, 3: saveStep3 }

  async function nextStep() {
    if (saving.value || photo.photoCompressing.value) return
    saving.value = true
    const step = currentStep.value
    const sent = JSON.stringify(answers)
    const { value: file } = photo.photoFile
    try {
      await save[step]()
      if (isLeft()) return
      // What was missing is there now.
      clear()
      // Whoever has gone back meanwhile stays there, and so does who has gone on answering.
      const isSame = JSON.stringify(answers) === sent && [file, null].includes(photo.photoFile.value)
      if (currentStep.value === step && isSame) skipStep()
    } catch (error) {
      if (!isLeft()) showOnce((error as Error).message, error instanceof Missing ? 'warning' : 'error')
    } finally {
      saving.value = false
    }
  }
  const prevStep = () => showStep(currentStep.value - 1, 'slide-right')
  function skipStep() {
    if (currentStep.value < 3) showStep(currentStep.value + 1, 'slide-left')
    else showSafetyPrimer.value = true
  }

  async function confirmSafety() {
    // What comes next is another page.
    if (window.ApiUtils?._isOffline) return showOnce(OFFLINE, 'error')
    showSafetyPrimer.value = false
    if (saving.value) return
    saving.value = true
    try {
      await completeOnboarding()
    } finally {
      saving.value = false
    }
  }

  /** Nobody gets past here without an age that the service knows. */
  async function confirmAge() {
    const age = calculatedAge(answers)
    if (ageVerified.value || age === null) return
    try {
      await saveProfile({ age })
      ageVerified.value = true
    } catch (error) {
      console.warn('[Onboarding] The age could not be saved:', error)
    }
  }

  async function completeOnboarding() {
    await confirmAge()
    if (isLeft()) return
    if (!ageVerified.value) {
      showStep(2, 'slide-right')
      return show("Please confirm your date of birth — it's required to use the app.", 'warning')
    }
    localStorage.setItem(sessionKeys.onboardingCompleted, '1')
    localStorage.removeItem(sessionKeys.onboardingNeeded)
    // Otherwise the next one to join in this browser would get it.
    localStorage.removeItem(registrationKeys.birthday)
    await saveProfile({ onboarding_completed: true }).catch(error =>
      console.warn('[Onboarding] Its end could not be saved:', error),
    )
    if (isLeft()) return
    showCompletion.value = true
    later(enterSite, GREETING)
  }

  /** Who has finished it on another device meanwhile is led on. */
  async function lookAgain() {
    const found = await window.ProfileCache?.getProfile({ forceRefresh: true })
    const isBusy = saving.value || showSafetyPrimer.value || showCompletion.value
    if (found?.onboarding_completed && !isBusy && !isLeft()) enterSite()
  }

  onMounted(() => start())
  onUnmounted(whenBack(lookAgain))
  // Somebody who is through comes back by the browser's button: they are led on once more.
  useReturn(() => showCompletion.value && enterSite())

  return {
    answers,
    photo,
    currentStep,
    transitionName,
    loading,
    failed,
    start,
    saving,
    showSafetyPrimer,
    showCompletion,
    birthdayLocked,
    nextStep,
    prevStep,
    skipStep,
    confirmSafety,
  }
}
