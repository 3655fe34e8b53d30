import type { UnsentMessage } from '../chat/sending.ts'
import { MESSAGE_FILES_DATABASE } from '../storage/photos.ts'
import { fileStore } from './file-store.ts'

/** What the device keeps of a file or voice note that the backend hasn't confirmed. */
export interface UnsentFile {
  otherUserId: string
  message: UnsentMessage
  file: File
  /** What goes out with the file. */
  fields: Record<string, string>
}

/** Files that one person has sent and that aren't confirmed yet: they outlive the chat, and the app or page. */
export function unsentFiles(writer: number) {
  const store = fileStore<UnsentFile & { id: string }>(MESSAGE_FILES_DATABASE + writer)
  return {
    /** Oldest first. */
    async list(): Promise<UnsentFile[]> {
      const timeOf = ({ message }: UnsentFile) => message.created_at ?? ''
      return (await store.all()).sort((a, b) => timeOf(a).localeCompare(timeOf(b)))
    },
    keep: (file: UnsentFile) => store.keep({ ...file, id: file.message.client_id }),
    drop: store.forget,
    /** Leaves nothing of them on a device that others may use. */
    dropAll: store.forgetAll,
  }
}
