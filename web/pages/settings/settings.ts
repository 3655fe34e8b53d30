import { computed, reactive, ref, shallowRef } from 'vue'
import { reading } from '#core/page/reading.ts'
import { changedFields } from '#core/settings/changed-fields.ts'
import { defaultSettings } from '#core/settings/defaults.ts'
import type { Settings } from '#core/settings/from-reply.ts'
import { settingsKeeper } from '#core/settings/own-settings.ts'
import { useToast } from '#ui/useToast.ts'
import { fetchSettings, sendSettings } from '#web/settings/api.ts'
import { failureText } from '#web/settings/ask.ts'
import { sayFailed } from '#web/settings/say.ts'
import { tellStealth } from '#web/settings/tell-stealth.ts'
import { formIn } from './form.ts'

type Changes = Partial<Settings>

export const ownSettings = reading<Changes>(async () => {
  const form = formIn(await fetchSettings())
  if (!form) throw new Error('No settings of this person')
  return form
})
/** For what is saved by itself; the rest waits for Save. */
export const keeper = settingsKeeper(ownSettings, sendSettings)

/** What waits for Save. */
const edited = shallowRef<Changes>({})
export const settings = computed<Settings>(() => ({
  ...defaultSettings,
  ...keeper.value.value,
  ...edited.value,
}))
export function edit(changes: Changes) {
  edited.value = { ...edited.value, ...changes }
}

const isSaving = ref(false)
export const page = reactive({
  state: 'loading' as 'loading' | 'loaded' | 'failed',
  isDirty: computed(() => Object.keys(edited.value).length > 0),
  isSaving,
})

/** Whether the settings are the person's own now. */
export async function load(): Promise<boolean> {
  const isRead = await ownSettings.read()
  if (isRead) page.state = 'loaded'
  // On the way to the sign-in, nobody needs to know.
  else if (failureText(ownSettings.error.value, 'refused')) {
    // What is shown now are defaults, which must never be saved over the person's own.
    page.state = 'failed'
    useToast().show('Failed to load settings', 'error')
  }
  return isRead
}

export async function save() {
  if (!page.isDirty || page.state !== 'loaded' || isSaving.value) return
  isSaving.value = true
  const sent = edited.value
  try {
    await keeper.save(sent)
    // What was changed meanwhile still waits.
    edited.value = changedFields(edited.value, sent)
    useToast().show('Settings saved successfully', 'success')
    if (sent.is_stealth_mode !== undefined) tellStealth(sent.is_stealth_mode)
  } catch (error) {
    sayFailed(error, 'Failed to save settings')
  } finally {
    isSaving.value = false
  }
}
