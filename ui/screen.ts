import { type InjectionKey, inject, provide, type Ref, ref } from 'vue'

const frontKey: InjectionKey<Readonly<Ref<boolean>>> = Symbol('screen in front')

/** Tells the parts of a screen whether it lies in front, where screens lie over each other. */
export const provideInFront = (inFront: Readonly<Ref<boolean>>) => provide(frontKey, inFront)
export const useScreenInFront = (): Readonly<Ref<boolean>> => inject(frontKey, () => ref(true), true)
/** What belongs to no screen lies over all of them, and stays when they change. */
export const useIsOverScreens = (): boolean => !inject(frontKey, undefined)
