import { type InjectionKey, inject, provide, type Ref, ref } from 'vue'
import { type RouteMeta, useRoute } from 'vue-router'

const metaKey: InjectionKey<RouteMeta> = Symbol('meta of the screen')
const frontKey: InjectionKey<Readonly<Ref<boolean>>> = Symbol('screen in front')

/**
 * Tells the parts of a screen for which route it was made and whether it lies in front. Whoever lays screens over
 * each other calls it in a component around each: the current route says neither, since a tab stays alive beneath
 * other screens and a screen that leaves is still seen.
 */
export function provideScreen(meta: RouteMeta, inFront: Readonly<Ref<boolean>>) {
  provide(metaKey, meta)
  provide(frontKey, inFront)
}

export const useScreenMeta = (): RouteMeta => inject(metaKey, () => useRoute().meta, true)
export const useScreenInFront = (): Readonly<Ref<boolean>> => inject(frontKey, () => ref(true), true)
/** What belongs to no screen lies over all of them, and stays when they change. */
export const useIsOverScreens = (): boolean => !inject(frontKey, undefined)
