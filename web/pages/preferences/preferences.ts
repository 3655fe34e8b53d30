import { computed, reactive, shallowReactive, shallowRef } from 'vue'
import { fetchAvailability, saveAvailability } from '#core/dates/api.ts'
import { unlessDone } from '#core/errors/unless-done.ts'
import { reading } from '#core/page/reading.ts'
import { changedFields } from '#core/settings/changed-fields.ts'
import { settingsIn } from '#core/settings/from-reply.ts'
import { useToast } from '#ui/useToast.ts'
import { ApiError } from '#web/http/api-error.ts'
import { fetchSettings, sendSettings } from '#web/settings/api.ts'
import { failureText, forms } from '#web/settings/ask.ts'
import { sayFailed } from '#web/settings/say.ts'
import { tellStealth } from '#web/settings/tell-stealth.ts'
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

/** What was edited here stays, whatever another device has changed meanwhile. */
export async function loadDiscoverySettings() {
  try {
    const reply = await fetchSettings()
    if (!isOwnRecord(reply)) return
    const now = formIn(reply)
    const changes = changedFields(edited.discoveryForm, original.value.discoveryForm)
    edited.discoveryForm = { ...now, ...changes }
    original.value = { ...original.value, discoveryForm: now }
    page.isLoaded = true
  } catch (error) {
    console.warn('[preferences] The settings could not be loaded:', error)
  }
}

export async function loadAvailability() {
  try {
    const now = { week: weekIn(await fetchAvailability(forms)), isWeekKnown: true }
    if (weekOf(edited) === weekOf(original.value)) Object.assign(edited, copyOf({ ...edited, ...now }))
    original.value = { ...original.value, ...now }
  } catch (error) {
    console.error('[preferences] The availability could not be loaded:', error)
  }
}

/** All of it, as the service has it. */
export const ownPreferences = reading(() => Promise.all([loadDiscoverySettings(), loadAvailability()]))

export async function loadAll() {
  page.loading = true
  await ownPreferences.read()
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
    await unlessDone(
      () => sendSettings(changes),
      async () => !Object.keys(changedFields(changes, settingsIn(await fetchSettings()))).length,
    )
    if (changes.is_stealth_mode !== undefined) tellStealth(changes.is_stealth_mode)
    original.value = { ...original.value, discoveryForm: sent.discoveryForm }
    // Untouched, it may be another one by now on the service.
    if (weekOf(sent) === weekOf(original.value) || (await saveWeek(sent.week))) original.value = sent
    // An answer that was asked for before may still be on its way.
    ownPreferences.expire()
    show('Discovery preferences saved successfully!', 'success')
  } catch (error) {
    sayFailed(error, 'Failed to save discovery preferences')
  } finally {
    page.saving = false
  }
}

const weekOf = ({ week, isWeekKnown }: Edited) => JSON.stringify([week, isWeekKnown])
/** Whether it was taken. The preferences are saved all the same. */
async function saveWeek(week: Week): Promise<boolean> {
  try {
    const { flexible, slots } = weekToSend(week)
    await saveAvailability(flexible, slots, forms)
    return true
  } catch (error) {
    if (!(error instanceof ApiError && error.status)) throw error
    useToast().show(failureText(error, 'Failed to save availability'), 'error')
    return false
  }
}

export function discardChanges() {
  Object.assign(edited, copyOf(original.value))
  useToast().showOnce('Changes discarded', 'info')
}
