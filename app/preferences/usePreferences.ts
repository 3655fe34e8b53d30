import { reactive, ref, watchEffect } from 'vue'
import { newFilters } from '#core/discovery/filters.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { restoreFilters, storeFilters } from '#core/page/explorer-filters.ts'
import { changedFields } from '#core/settings/changed-fields.ts'
import { defaultSettings } from '#core/settings/defaults.ts'
import { discoveryKeys } from '#core/storage/discovery.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { useNetwork } from '../native/network.ts'
import { useReconnect } from '../realtime/on-reconnect.ts'
import { sameSession } from '../session/same-session.ts'
import { useProfile } from '../session/useProfile.ts'
import { whoIsHere } from '../session/who-is-here.ts'
import { readSettings } from '../settings/api.ts'
import { useSettings } from '../settings/useSettings.ts'
import { type DiscoveryPreferences, numbersOf, preferencesIn, withPreferences } from './preferences.ts'

/** The person is led to the sign-in: there is nothing more to say. */
const isSignedOut = ({ status, message }: ApiErrorShape) =>
  status === 401 || message === 'Authentication required'

function failureText({ status, message, isOffline }: ApiErrorShape): string {
  if (status === 422) return 'Invalid values — please check your settings'
  // The browsers' own words for it.
  if (!useNetwork().online.value || isOffline || /^(Failed to fetch|Load failed)$/.test(message))
    return 'No connection — check your network and retry'
  return 'Failed to save preferences'
}

/** The explorer searches with filters of its own: it takes these when the person returns to it. */
function tellExplorer(wanted: DiscoveryPreferences, person: string) {
  storeFilters(withPreferences(restoreFilters(newFilters(), person), wanted), person, whoIsHere())
  try {
    localStorage.setItem(discoveryKeys.filtersDirty, '1')
  } catch {}
}

/** The discovery preferences as a form: nothing is sent before `save`. */
export function usePreferences() {
  const form = reactive(preferencesIn({}))
  /** Only what was loaded can be saved: defaults must not replace what the person has chosen. */
  const state = ref<'loading' | 'loaded' | 'failed'>('loading')
  const isSaving = ref(false)
  const { ensureAuth } = useProfile()
  const { show } = useToast()
  const haptics = useHaptics()

  watchEffect(() => {
    if (form.explorer_call_policy === 'gift_required' && !form.call_gift_min_cents)
      form.call_gift_min_cents = defaultSettings.call_gift_min_cents
  })

  let before: Partial<DiscoveryPreferences> = {}
  let person: string | undefined
  /** Counts the questions: a late answer must not replace what was typed after a newer one. */
  let asking = 0
  async function load() {
    const now = ++asking
    state.value = 'loading'
    try {
      person ??= (await ensureAuth())?.profile_secure_id
      const settings = person ? await readSettings() : undefined
      if (now !== asking) return
      // Number 0 marks defaults that stand in for a record which couldn't be read.
      if (settings && settings.id !== 0) {
        before = preferencesIn(settings)
        Object.assign(form, before)
      }
      state.value = settings && settings.id !== 0 ? 'loaded' : 'failed'
    } catch (error) {
      if (now !== asking || isSignedOut(error as ApiErrorShape)) return
      state.value = 'failed'
      console.error('Failed to load preferences:', error)
    }
  }
  void load()
  useReconnect(() => state.value === 'failed' && load())

  function refuse(text: string) {
    void haptics.notification('error')
    show(text, 'error')
  }

  async function save() {
    const numbers = numbersOf(form)
    if (numbers.min_age >= numbers.max_age) return refuse('Minimum age must be less than maximum age')
    Object.assign(form, numbers)
    const wanted = { ...form }
    const isSame = sameSession()
    isSaving.value = true
    void haptics.tap()
    try {
      await useSettings().save(changedFields(wanted, before))
      if (!isSame()) return
      before = wanted
      tellExplorer(wanted, person!)
      void haptics.notification('success')
      show('Preferences saved', 'success')
    } catch (error) {
      if (!isSame()) return
      if (isSignedOut(error as ApiErrorShape)) void haptics.notification('error')
      else refuse(failureText(error as ApiErrorShape))
    } finally {
      isSaving.value = false
    }
  }

  return { form, state, isSaving, load, save }
}
