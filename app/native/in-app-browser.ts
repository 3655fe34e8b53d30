import { hasPlugin, plugin } from './phone.ts'

interface BrowserPlugin {
  open(options: { url: string }): Promise<void>
  close(): Promise<void>
}
const browser = () => plugin<BrowserPlugin>('Browser')

/** Shows an address in the phone's in-app browser, or in a new window where there is none. */
export async function openInBrowser(address: string): Promise<void> {
  try {
    if (hasPlugin('Browser')) return await browser().open({ url: address })
  } catch {}
  window.open(address, '_blank')
}

export async function closeBrowser(): Promise<void> {
  if (hasPlugin('Browser'))
    await browser()
      .close()
      .catch(() => {})
}
