/*
 * Fetches the person's data and saves it as an indented JSON file, with `isDownloading` true until
 * that has succeeded or failed.
 */
import { ref } from 'vue'
import { fetchOwnData } from '#core/account/api.ts'
import { useToast } from '#ui/useToast.ts'
import { saveFile } from '#web/frame/save-file.ts'
import { forms, UNREACHABLE } from '#web/settings/ask.ts'
import { sayFailed } from '#web/settings/say.ts'

export const isDownloading = ref(false)

/** Saves what the service knows of the person as a file. */
export async function downloadData() {
  // A second call during a download returns before the `try`, so its `finally` can't clear the
  // first one's flag.
  if (isDownloading.value) return
  isDownloading.value = true
  try {
    const { data, filename } = await fetchOwnData(forms)
    const file = new Blob([JSON.stringify(data, null, 2)], { type: 'application/json' })
    saveFile(file, filename || 'my-lumora-data.json')
    useToast().show('Data downloaded successfully', 'success')
  } catch (error) {
    sayFailed(error, 'Failed to download data', UNREACHABLE)
  } finally {
    isDownloading.value = false
  }
}
