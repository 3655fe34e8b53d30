/** Asks for the publisher's token. Nothing typed, or a cancel: null. It is kept nowhere, the field included. */
export function askToken(): Promise<string | null> {
  const dialog = document.querySelector<HTMLDialogElement>('#token-entry')!
  const field = dialog.querySelector('input')!
  dialog.querySelector('#token-cancel')!.addEventListener('click', () => dialog.close())
  dialog.showModal()
  return new Promise(resolve => {
    dialog.addEventListener('close', () => {
      const token = dialog.returnValue === 'typed' ? field.value : ''
      field.value = ''
      resolve(token || null)
    })
  })
}
