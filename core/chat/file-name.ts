import type { ChatMessage } from '../records/chat.ts'

/** The name of a file that somebody sent, without folders: it may be saved under it. */
export function fileName({ file_name, content }: Pick<ChatMessage, 'file_name' | 'content'>): string {
  const name = file_name || (content ?? '').replace(/^File:\s*/i, '')
  // Nor with marks that turn the letters around: "exe.pdf" may be "fdp.exe".
  const last = name
    .replace(/[\p{Cc}\u202A-\u202E\u2066-\u2069]/gu, '')
    .split(/[\\/]/)
    .pop()!
    .trim()
  return last.replace(/^\.+/, '') || 'File'
}
