/*
 * Runs the discovery preferences form: it finds out who is here, reads their record, merges it
 * into an editable copy and sends just the fields that differ. `saved` is the last known record
 * and `form` what the person sees; a synchronous watcher carries each new record into the form
 * without losing edits. After a successful save the explorer's stored filters are rewritten and
 * marked as dirty. A record has to be loaded before `save` is called.
 */
import { computed, reactive, ref, watch, watchEffect } from 'vue'
import { newFilters } from '#core/discovery/filters.ts'
import { restoreFilters, storeFilters } from '#core/discovery/own-filters.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { reading } from '#core/page/reading.ts'
import { changedFields } from '#core/settings/changed-fields.ts'
import { defaultSettings } from '#core/settings/defaults.ts'
import { discoveryKeys } from '#core/storage/discovery.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { useNetwork } from '../native/network.ts'
import { sameSession } from '../session/same-session.ts'
import { useProfile } from '../session/useProfile.ts'
import { whoIsHere } from '../session/who-is-here.ts'
import { readSettings } from '../settings/api.ts'
import { useSettings } from '../settings/useSettings.ts'
import { type DiscoveryPreferences, numbersOf, preferencesIn, withPreferences } from './preferences.ts'

/** The person is led to the sign-in: there is nothing more to say. */
const isSignedOut = ({ status, message }: ApiErrorShape) =>
  status === 401 || message === 'Authentication required'

/**
 * The order matters: a 422 is an answer from the backend, so it is told as such even if the device
 * has gone offline since.
 */
function failureText({ status, message, isOffline }: ApiErrorShape): string {
  if (status === 422) return 'Invalid values — please check your settings'
  // The browsers' own words for it.
  if (!useNetwork().online.value || isOffline || /^(Failed to fetch|Load failed)$/.test(message))
    return 'No connection — check your network and retry'
  return 'Failed to save preferences'
}

/** The explorer searches with filters of its own: it takes these when the person returns to it. */
function tellExplorer(wanted: DiscoveryPreferences, person: string) {
  // Starts from this person's stored filters, so that those without a preference, such as
  // religions, are kept.
  storeFilters(withPreferences(restoreFilters(newFilters(), person), wanted), person, whoIsHere())
  // Storage may be full or blocked. The caller is inside the `try` of `save`, so an error from
  // here would be told as a failed save although the backend has the changes.
  try {
    localStorage.setItem(discoveryKeys.filtersDirty, '1')
  } catch {}
}

async function readPreferences() {
  const settings = await readSettings()
  // Number 0 marks defaults that stand in for a record which couldn't be read: they must not replace what was chosen.
  if (settings.id === 0) throw new Error('Nobody has this record')
  return preferencesIn(settings)
}

/** The discovery preferences as a form: nothing is sent before `save`. */
export function usePreferences() {
  // Starts with the defaults, so the fields have values before the record arrives.
  const form = reactive(preferencesIn({}))
  const saved = reading(readPreferences)
  const person = ref<string>()
  /** Nobody knows who is here. */
  const hasFailed = ref(false)
  const isSaving = ref(false)
  const { ensureAuth } = useProfile()
  const { show } = useToast()
  const haptics = useHaptics()

  async function load() {
    hasFailed.value = false
    // Once the person is known, a further call just reads the record again.
    if (person.value) return void (await saved.read())
    // A failed sign-in check counts as nobody. `person` then stays empty, so the next `load` asks
    // anew.
    person.value = (await ensureAuth().catch(() => null))?.profile_secure_id
    hasFailed.value = !person.value
  }
  void load()
  useCurrent(
    [saved],
    computed(() => !!person.value),
  )
  // A loaded record wins over a later error, so a failed refresh doesn't take the form away. A
  // lost sign-in stays at loading, as the person is being led elsewhere.
  const state = computed(() => {
    if (saved.value.value) return 'loaded'
    const { value: error } = saved.error
    return hasFailed.value || (error && !isSignedOut(error as ApiErrorShape)) ? 'failed' : 'loading'
  })

  /** What was typed here stays, whatever another device has changed meanwhile. */
  watch(
    saved.value,
    (now, before = preferencesIn({})) => {
      // With a loaded minimum age of 25, typed over with 30, a new record that brings a distance
      // of 80 leaves 30 and 80 in the form.
      if (now) Object.assign(form, { ...now, ...changedFields({ ...form }, before) })
    },
    { flush: 'sync' },
  )
  const isChanged = computed(
    () => !!saved.value.value && Object.keys(changedFields({ ...form }, saved.value.value)).length > 0,
  )
  // Choosing gifts for calls without an amount, or with 0, fills in the default amount at once.
  watchEffect(() => {
    if (form.explorer_call_policy === 'gift_required' && !form.call_gift_min_cents)
      form.call_gift_min_cents = defaultSettings.call_gift_min_cents
  })

  function refuse(text: string) {
    void haptics.notification('error')
    show(text, 'error')
  }

  async function save() {
    const numbers = numbersOf(form)
    // Equal ages are refused too. This comes before the numbers are written back, so a refused
    // form keeps what was typed.
    if (numbers.min_age >= numbers.max_age) return refuse('Minimum age must be less than maximum age')
    Object.assign(form, numbers)
    // A copy, so typing during the request changes neither what is sent nor what the explorer
    // gets.
    const wanted = { ...form }
    const changes = changedFields(wanted, saved.value.value!)
    const isSame = sameSession()
    isSaving.value = true
    void haptics.tap()
    try {
      // The second function says whether a given record already holds all the changes, by
      // comparing just the changed fields.
      await saved.attempt(
        () => useSettings().save(changes),
        now => !Object.keys(changedFields(changes, now)).length,
      )
      // Somebody else may have signed in during the request: the result must not reach their form,
      // filters or screen.
      if (!isSame()) return
      // The watcher above runs at once and keeps whatever was typed since; such edits still count
      // as changed.
      saved.become({ ...saved.value.value!, ...changes })
      tellExplorer(wanted, person.value!)
      void haptics.notification('success')
      show('Preferences saved', 'success')
    } catch (error) {
      if (!isSame()) return
      if (isSignedOut(error as ApiErrorShape)) void haptics.notification('error')
      else refuse(failureText(error as ApiErrorShape))
    } finally {
      // Also runs after the early returns, so the form is never left as saving.
      isSaving.value = false
    }
  }

  return { form, state, isChanged, isSaving, load, save }
}
