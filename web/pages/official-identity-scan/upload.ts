import { verificationTabKeys } from '#core/storage/verification.ts'
import { useToast } from '#ui/useToast.ts'
import { state } from './state.ts'

/** Counts the choices: of two files on their way, the later one counts. */
let choice = 0

/** Holds a chosen photo as it is, until Finish Verification sends it. */
export function holdPhoto(file: File | undefined) {
  if (!file) return
  const mine = ++choice
  const { show } = useToast()
  const reader = new FileReader()
  reader.onload = () => {
    if (mine !== choice) return
    state.capturedIdImage = reader.result as string
    sessionStorage.setItem(verificationTabKeys.idScanned, 'true')
    // While a photo is being checked, another one has to wait for the verdict.
    state.canFinish = state.submission === 'none'
    show('ID photo uploaded. Click "Finish Verification" to process.', 'success')
  }
  try {
    reader.readAsDataURL(file)
  } catch (error) {
    console.error('[ID scan] The photo could not be read:', error)
    show('Failed to process image. Please try again.', 'error')
  }
}
