import { computed } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import * as own from '../own-gifts.ts'

/** Gifts that the person received. */
export function useOpening() {
  /** Nothing when it fails: whoever opens a gift sees it all the same. */
  const openGift = (id: number | string) => own.openGift(id).catch(() => null)

  async function openGifts(ids: (number | string)[]) {
    if (!ids.length) return null
    try {
      return await own.openGifts(ids)
    } catch (error) {
      const { rawDetail, detail } = error as ApiErrorShape
      const said = rawDetail ?? detail
      const code = (Object(said) as { error?: string }).error ?? 'unknown'
      throw Object.assign(new Error(shortText(said, 'Could not open gifts')), { code })
    }
  }

  return {
    unopenedCount: computed(() => own.unopened.value.value ?? 0),
    loadUnopenedCount: own.unopened.read,
    openGift,
    openGifts,
  }
}
