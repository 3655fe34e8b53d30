import { type InjectionKey, inject, provide, type Ref } from 'vue'
import { type RouteMeta, useRoute } from 'vue-router'
import { provideInFront } from '#ui/screen.ts'

const metaKey: InjectionKey<RouteMeta> = Symbol('meta of the screen')

/**
 * Tells the parts of a screen for which route it was made and whether it lies in front. Whoever lays screens over
 * each other calls it in a component around each: the current route says neither, since a tab stays alive beneath
 * other screens and a screen that leaves is still seen.
 */
export function provideScreen(meta: RouteMeta, inFront: Readonly<Ref<boolean>>) {
  provide(metaKey, meta)
  provideInFront(inFront)
}

export const useScreenMeta = (): RouteMeta => inject(metaKey, () => useRoute().meta, true)
