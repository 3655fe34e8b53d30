import { type InjectionKey, inject, onActivated, onDeactivated, provide, type Ref, ref } from 'vue'

const frontKey: InjectionKey<Readonly<Ref<boolean>>> = Symbol('screen in front')

/** Tells the parts of a screen whether it lies in front, where screens lie over each other. */
export const provideInFront = (inFront: Readonly<Ref<boolean>>) => provide(frontKey, inFront)
export const useScreenInFront = (): Readonly<Ref<boolean>> => inject(frontKey, () => ref(true), true)
/** Whether the calling screen is in the page: a tab stays alive, but out of it, while another one is open. */
export function useScreenInUse(): Readonly<Ref<boolean>> {
  const inUse = ref(true)
  onActivated(() => {
    inUse.value = true
  })
  onDeactivated(() => {
    inUse.value = false
  })
  return inUse
}
/** What belongs to no screen lies over all of them, and stays when they change. */
export const useIsOverScreens = (): boolean => !inject(frontKey, undefined)
