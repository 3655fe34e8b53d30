import { reactive } from 'vue'
import { useToast } from '#ui/useToast.ts'
import { fetchExport } from './api.ts'
import { yearOptions } from './profiles.ts'

export const form1099 = reactive({ exportYear: yearOptions[0]!, exporting: false })

export async function exportCsv() {
  if (form1099.exporting) return
  form1099.exporting = true
  const year = form1099.exportYear
  try {
    const reply = await fetchExport(year)
    if ([401, 403].includes(reply.status)) {
      location.href = `${location.origin}/auth/login/`
      return
    }
    if (!reply.ok) throw new Error(`Export answered ${reply.status}`)
    save(await reply.blob(), `tax-1099-${year}.csv`)
    useToast().show('1099 CSV exported', 'success')
  } catch {
    useToast().show('Export failed', 'error')
  } finally {
    form1099.exporting = false
  }
}

function save(file: Blob, name: string) {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = name
  document.body.append(link)
  link.click()
  link.remove()
  URL.revokeObjectURL(link.href)
}
