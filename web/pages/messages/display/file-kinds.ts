import type { ChatMessage } from '#core/records/chat.ts'

const VIDEOS = ['mp4', 'mov', 'webm', 'avi', 'mkv', 'm4v']
const PICTURES = ['jpg', 'jpeg', 'png', 'gif', 'webp', 'bmp']

type File = Pick<Readonly<ChatMessage>, 'message_type' | 'content'>

/** "jpg" of "File: Holiday.JPG"; nothing for another text. */
const endingOf = ({ content }: File) => /^File: .*\.([^.]*)$/s.exec(content)?.[1]?.trim().toLowerCase() ?? ''

export const isVideoFile = (message: File): boolean =>
  message.message_type === 'file' && VIDEOS.includes(endingOf(message))
/** The app sends its own pictures under a type of their own. */
export const isImageFile = (message: File): boolean =>
  message.message_type === 'image' ||
  (message.message_type === 'file' && PICTURES.includes(endingOf(message)))
