import { hasPlugin, plugin } from './phone.ts'

interface BrowserPlugin {
  open(options: { url: string }): Promise<void>
  close(): Promise<void>
}
const browser = () => plugin<BrowserPlugin>('Browser')

/** Shows an address, in a new window where there is no such browser. */
async function open(address: string): Promise<void> {
  try {
    if (hasPlugin('Browser')) return await browser().open({ url: address })
  } catch {}
  window.open(address, '_blank')
}

async function close(): Promise<void> {
  if (hasPlugin('Browser'))
    await browser()
      .close()
      .catch(() => {})
}

/** The phone's in-app browser. */
export const useBrowser = () => ({ open, close })
