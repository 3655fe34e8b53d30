import { ref } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import * as api from '../api.ts'

/** Gifts that the person received. */
export function useOpening() {
  const unopenedCount = ref(0)
  async function loadUnopenedCount() {
    unopenedCount.value = await api.countUnopened().catch(() => 0)
  }

  /** Nothing when it fails: whoever opens a gift sees it all the same. */
  const openGift = (id: number | string) => api.openGift(id).catch(() => null)

  async function openGifts(ids: (number | string)[]) {
    if (!ids.length) return null
    try {
      return await api.openGifts(ids)
    } catch (error) {
      const { rawDetail, detail } = error as ApiErrorShape
      const said = rawDetail ?? detail
      const code = (Object(said) as { error?: string }).error ?? 'unknown'
      throw Object.assign(new Error(shortText(said, 'Could not open gifts')), { code })
    }
  }

  return { unopenedCount, loadUnopenedCount, openGift, openGifts }
}
