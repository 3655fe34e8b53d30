import { reactive, shallowReactive } from 'vue'
import { defaultSettings } from '#core/settings/defaults.ts'
import type { Settings } from '#core/settings/from-reply.ts'
import { settingsKeeper } from '#core/settings/keeper.ts'
import { useToast } from '#ui/useToast.ts'
import { storedToken } from '#web/session/tokens.ts'
import { fetchSettings, sendSettings } from '#web/settings/api.ts'
import { failureText } from '#web/settings/ask.ts'
import { sayFailed } from '#web/settings/say.ts'
import { tellStealth } from '#web/settings/tell-stealth.ts'
import { formIn } from './form.ts'

const isOver = () => !storedToken()

/** What the page shows. Change it through `edit` where it waits for Save, else through `keeper`. */
export const settings: Settings = reactive({ ...defaultSettings })
export const keeper = settingsKeeper(settings, sendSettings, isOver)

export const page = shallowReactive({
  state: 'loading' as 'loading' | 'loaded' | 'failed',
  /** Something waits for Save. */
  isDirty: false,
  isSaving: false,
})

/** What waits for Save. The rest may have changed on another device since it was read, and stays out of it. */
const edited = new Set<keyof Settings>()

export function edit(changes: Partial<Settings>) {
  keeper.show(changes)
  for (const name of Object.keys(changes)) edited.add(name as keyof Settings)
  page.isDirty = true
}

/** Whether the settings are the person's own now. */
export async function load(): Promise<boolean> {
  const take = keeper.reading()
  try {
    const form = formIn(await fetchSettings())
    if (!form) throw new Error('No settings of this person')
    take(form)
    page.state = 'loaded'
    return true
  } catch (error) {
    // On the way to the sign-in, nobody needs to know.
    if (!failureText(error, 'refused')) return false
    // What is shown now are defaults, which must never be saved over the person's own.
    page.state = 'failed'
    useToast().show('Failed to load settings', 'error')
    return false
  }
}

export async function save() {
  if (!page.isDirty || page.state !== 'loaded' || page.isSaving) return
  page.isSaving = true
  const sent: Partial<Settings> = Object.fromEntries([...edited].map(name => [name, settings[name]]))
  const take = keeper.reading()
  try {
    await sendSettings(sent)
    if (isOver()) return
    take(sent)
    // What was changed meanwhile still waits.
    for (const name of edited) if (settings[name] === sent[name]) edited.delete(name)
    page.isDirty = edited.size > 0
    useToast().show('Settings saved successfully', 'success')
    if (sent.is_stealth_mode !== undefined) tellStealth(sent.is_stealth_mode)
  } catch (error) {
    sayFailed(error, 'Failed to save settings')
  } finally {
    page.isSaving = false
  }
}
