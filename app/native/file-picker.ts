import { readFileAsDataUrl } from '#ui/images.ts'

/** Milliseconds that a chosen file may take to arrive after the page has the focus back. */
const ARRIVAL = 500

export interface PickedFile {
  file: File
  dataUrl: string
}

/** Lets the person choose a file in the browser's way. `camera` asks for the camera at once, where there is one. */
export async function pickFile(accept: string, camera = false): Promise<PickedFile> {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept, hidden: true })
  if (camera) input.setAttribute('capture', 'environment')
  document.body.append(input)
  const ending = new AbortController()
  const { signal } = ending
  try {
    await new Promise<void>((resolve, reject) => {
      const cancel = () => reject(new Error('Cancelled'))
      input.addEventListener('change', () => resolve())
      input.addEventListener('cancel', cancel)
      // Older browsers don't tell about a picker that was closed. Popovers came just after that. A photo from a cloud
      // can take longer than the focus.
      if (!('popover' in HTMLElement.prototype))
        window.addEventListener('focus', () => setTimeout(() => input.files?.length || cancel(), ARRIVAL), {
          signal,
        })
      // Unlike a click, it says so when the browser refuses to open.
      input.showPicker()
    })
  } finally {
    ending.abort()
    input.remove()
  }
  const file = input.files?.[0]
  if (!file) throw new Error('No file selected')
  return { file, dataUrl: await readFileAsDataUrl(file) }
}
