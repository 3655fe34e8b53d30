/** What may be sent, as browsers name it. */
export const UPLOAD_TYPES = [
  'image/jpeg',
  'image/jpg',
  'image/png',
  'image/gif',
  'image/webp',
  'video/mp4',
  'video/webm',
  'video/quicktime',
  'application/pdf',
]

/**
 * A file from somebody else, as something that browsers show, play or save. Opened under any other type, it could act as
 * a page of this site, with all that the person may do here.
 */
export function harmless(bytes: Blob): Blob {
  const type = bytes.type.split(';')[0]!.trim().toLowerCase()
  const isKnown = UPLOAD_TYPES.includes(type) || /^audio\/[\w.+-]+$/.test(type)
  return bytes.slice(0, bytes.size, isKnown ? type : 'application/octet-stream')
}
export const canBeShown = ({ type }: Blob): boolean => type !== 'application/octet-stream'
