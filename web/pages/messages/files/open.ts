import { fileName } from '#core/chat/file-name.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { loadFile } from './loaded.ts'
import { canBeShown } from './types.ts'

const tellFailure = () => useToast().show('Could not open file', 'error')

/** Where the file can be shown within this page; nothing when it can't be had. */
export const openFileHere = (message: Readonly<ChatMessage>): Promise<string | undefined> =>
  loadFile(message).then(({ address }) => address, tellFailure as () => undefined)

/** Opens the file of a message in a new tab, or saves it where browsers can't show it. Tells whether that was possible. */
export async function openFileInNewTab(message: Readonly<ChatMessage>): Promise<boolean> {
  try {
    const { bytes, address } = await loadFile(message)
    if (!canBeShown(bytes)) save(address, fileName(message))
    // Long after the press, browsers take a new tab for an advertisement, and say nothing.
    else if (navigator.userActivation?.isActive === false) return false
    else window.open(address, '_blank', 'noopener,noreferrer')
  } catch {
    tellFailure()
  }
  return true
}

function save(href: string, download: string) {
  const link = Object.assign(document.createElement('a'), { href, download })
  link.click()
}
