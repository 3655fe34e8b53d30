/*
 * Fetches the 1099 export of the chosen year and hands it to the browser as a file, with
 * `form1099` holding the choice and blocking a second export meanwhile.
 */
import { reactive } from 'vue'
import { useToast } from '#ui/useToast.ts'
import { saveFile } from '#web/frame/save-file.ts'
import { fetchExport } from './api.ts'
import { yearOptions } from './profiles.ts'

export const form1099 = reactive({ exportYear: yearOptions[0]!, exporting: false })

export async function exportCsv() {
  if (form1099.exporting) return
  form1099.exporting = true
  // Kept from before the wait, so the file's name matches its content even if another year is
  // chosen meanwhile.
  const year = form1099.exportYear
  try {
    saveFile(await fetchExport(year), `tax-1099-${year}.csv`)
    useToast().show('1099 CSV exported', 'success')
  } catch (error) {
    // Otherwise the browser is on its way to the sign-in.
    if ((error as Error).message !== 'Unauthorized') useToast().show('Export failed', 'error')
  } finally {
    form1099.exporting = false
  }
}
