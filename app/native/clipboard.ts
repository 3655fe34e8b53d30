import { hasPlugin, plugin } from './phone.ts'

interface ClipboardPlugin {
  write(options: { string: string }): Promise<void>
}

/** Rejects when nothing was copied. */
async function copy(text: string): Promise<void> {
  if (hasPlugin('Clipboard')) await plugin<ClipboardPlugin>('Clipboard').write({ string: text })
  // Pages without a secure address have no clipboard.
  else if (navigator.clipboard) await navigator.clipboard.writeText(text)
  else throw new Error('There is no clipboard')
}

export const useClipboard = () => ({ copy })
