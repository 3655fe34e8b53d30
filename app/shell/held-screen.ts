import { nextTick } from 'vue'
import { router } from '../boot/router.ts'
import { personal } from '../session/personal.ts'

/** The address of the screen that stays as it was left; empty for none. */
export const heldScreen = personal(() => '')

/**
 * Another screen is about to open that the person didn't ask for here: what is half written on the present one, on its
 * sheets, too, is still there for whoever comes straight back.
 */
export async function holdScreen(): Promise<void> {
  const { meta, fullPath } = router.currentRoute.value
  heldScreen.value = meta.holdsWords ? fullPath : ''
  await nextTick()
}
