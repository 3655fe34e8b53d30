import { hasPlugin, isNative, plugin } from './phone.ts'

interface FilesystemPlugin {
  writeFile(file: { path: string; data: string; directory: 'CACHE' }): Promise<{ uri: string }>
}
interface SharePlugin {
  share(what: { files: string[] }): Promise<unknown>
}

/** The base64 text of some bytes, as the shell takes them. */
export const base64Of = (bytes: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve((reader.result as string).split(',')[1] ?? '')
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(bytes)
  })

/** Hands a file to the browser. */
export function download(file: Blob, name: string) {
  const address = URL.createObjectURL(file)
  Object.assign(document.createElement('a'), { href: address, download: name }).click()
  // The browser fetches it after the click.
  setTimeout(() => URL.revokeObjectURL(address), 10_000)
}

/**
 * Gives the person a file to keep: on a phone through its share sheet, where "Save to Files" stands, elsewhere as a
 * download. It never opens as a page.
 */
export async function saveFile(bytes: Blob, name: string): Promise<void> {
  if (isNative()) {
    // A phone's web view ignores download links.
    if (!hasPlugin('Filesystem') || !hasPlugin('Share')) throw new Error('Files cannot be saved here')
    const data = await base64Of(bytes)
    const { uri } = await plugin<FilesystemPlugin>('Filesystem').writeFile({
      path: name,
      data,
      directory: 'CACHE',
    })
    // Closing the sheet is no failure.
    await plugin<SharePlugin>('Share')
      .share({ files: [uri] })
      .catch(() => {})
    return
  }
  download(new Blob([bytes], { type: 'application/octet-stream' }), name)
}
