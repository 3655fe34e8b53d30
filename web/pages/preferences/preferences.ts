import { computed, reactive, shallowReactive, shallowRef } from 'vue'
import { changedFields } from '#core/settings/changed-fields.ts'
import { useToast } from '#ui/useToast.ts'
import { ApiError } from '#web/http/api-error.ts'
import { fetchSettings, sendSettings } from '#web/settings/api.ts'
import { failureText } from '#web/settings/ask.ts'
import { sayFailed } from '#web/settings/say.ts'
import { tellStealth } from '#web/settings/tell-stealth.ts'
import { fetchAvailability, sendAvailability } from './api.ts'
import { faultOf, formIn, isOwnRecord, preferencesOf } from './form.ts'
import { completed, newSlot, type Week, weekIn, weekToSend } from './week.ts'

export const page = shallowReactive({
  loading: true,
  saving: false,
  /** The form is the person's own: only then it may be saved, since defaults must not replace what they have chosen. */
  isLoaded: false,
})

const initial = () => ({
  discoveryForm: formIn(null),
  week: { mode: 'flexible', slots: [] } as Week,
  /** The week was loaded or set here. Otherwise it isn't sent: the service may know another one. */
  isWeekKnown: false,
})
export const edited = reactive(initial())
/** What it was when it was loaded or saved. */
const original = shallowRef(initial())

type Edited = ReturnType<typeof initial>
const copyOf = (state: Edited): Edited => JSON.parse(JSON.stringify(state))
export const isChanged = computed(() => JSON.stringify(edited) !== JSON.stringify(original.value))

/** For tests. */
export function resetPreferences() {
  Object.assign(page, { loading: true, saving: false, isLoaded: false })
  Object.assign(edited, initial())
  original.value = initial()
}

export async function loadDiscoverySettings() {
  try {
    const reply = await fetchSettings()
    edited.discoveryForm = formIn(reply)
    page.isLoaded = isOwnRecord(reply)
  } catch (error) {
    console.warn('[preferences] The settings could not be loaded:', error)
  }
  original.value = { ...original.value, discoveryForm: copyOf(edited).discoveryForm }
}

export async function loadAvailability() {
  try {
    const week = weekIn(await fetchAvailability())
    original.value = { ...original.value, week, isWeekKnown: true }
    // What was set while the answer was on its way stays.
    if (!edited.isWeekKnown) Object.assign(edited, copyOf({ ...edited, week, isWeekKnown: true }))
  } catch (error) {
    console.error('[preferences] The availability could not be loaded:', error)
  }
}

export async function loadAll() {
  page.loading = true
  await Promise.all([loadDiscoverySettings(), loadAvailability()])
  page.loading = false
}

export function setAvailabilityMode(mode: Week['mode']) {
  edited.week.mode = mode
  edited.isWeekKnown = true
}
export const composer = reactive(newSlot())
export function addAvailabilitySlot() {
  const slot = completed(composer)
  if (!slot) return useToast().show('End time must be after start time', 'error')
  edited.week.slots.push(slot)
  edited.isWeekKnown = true
  Object.assign(composer, newSlot())
}
export function removeAvailabilitySlot(index: number) {
  edited.week.slots.splice(index, 1)
  edited.isWeekKnown = true
}

export async function saveSettings() {
  if (!page.isLoaded || page.saving) return
  const { show } = useToast()
  const fault = faultOf(edited.discoveryForm)
  if (fault) return show(fault, 'error')
  const sent = copyOf(edited)
  page.saving = true
  try {
    const changes = changedFields(
      preferencesOf(sent.discoveryForm),
      preferencesOf(original.value.discoveryForm),
    )
    await sendSettings(changes)
    if (changes.is_stealth_mode !== undefined) tellStealth(changes.is_stealth_mode)
    if (sent.isWeekKnown) await sendAvailability(weekToSend(sent.week)).catch(sayRefused)
    original.value = sent
    show('Discovery preferences saved successfully!', 'success')
  } catch (error) {
    sayFailed(error, 'Failed to save discovery preferences')
  } finally {
    page.saving = false
  }
}

/** The preferences are saved all the same. */
function sayRefused(error: unknown) {
  if (!(error instanceof ApiError && error.status)) throw error
  useToast().show(failureText(error, 'Failed to save availability'), 'error')
}

export function discardChanges() {
  Object.assign(edited, copyOf(original.value))
  useToast().showOnce('Changes discarded', 'info')
}
