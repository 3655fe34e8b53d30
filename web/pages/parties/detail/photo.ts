import { pictureOnly } from '#ui/images.ts'

/** Bytes of a photo as it was chosen. */
const LARGEST = 10 * 1024 * 1024
/** Of what is sent: pixels of the longer side, and from 0 to 1. */
const LONGEST = 1280
const QUALITY = 0.85

/** The photo that was chosen; nothing where there is none, or where it is too large. The same one can be chosen again. */
export function chosenPhoto({ target }: Event): File | undefined {
  const input = target as HTMLInputElement
  const file = input.files?.[0]
  input.value = ''
  if (!file || file.size <= LARGEST) return file
  window.ToastUtils?.show('Image must be under 10MB', 'error')
}

export const compress = (file: File): Promise<File> => pictureOnly(file, QUALITY, LONGEST)
