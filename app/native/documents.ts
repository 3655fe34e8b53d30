import { hasPlugin, plugin } from './phone.ts'
import { base64Of } from './save-file.ts'

interface FilesystemPlugin {
  writeFile(file: { path: string; data: string; directory: 'DOCUMENTS'; encoding?: 'utf8' }): Promise<unknown>
}

/** Writes into the phone's Documents folder. True when the file is there; in a browser, there is no such folder. */
async function write(name: string, work: string, read: () => Promise<{ data: string; encoding?: 'utf8' }>) {
  if (!hasPlugin('Filesystem')) return false
  try {
    const file = { path: name, directory: 'DOCUMENTS' as const, ...(await read()) }
    await plugin<FilesystemPlugin>('Filesystem').writeFile(file)
    return true
  } catch (error) {
    console.error(`[Filesystem] ${work} error:`, error)
    return false
  }
}

const saveTextFile = (text: string, name: string) =>
  write(name, 'saveTextFile', async () => ({ data: text, encoding: 'utf8' }))

const saveImageFromUrl = (address: string, name: string) =>
  write(name, 'saveImageFromUrl', async () => {
    const reply = await fetch(address)
    if (!reply.ok) throw new Error(`${address} answered ${reply.status}`)
    return { data: await base64Of(await reply.blob()) }
  })

/** Keeps files where their owner finds them without the app. */
export const useDocumentSaver = () => ({ saveTextFile, saveImageFromUrl })
