/*
 * Follows the heart of one profile through a like made elsewhere, an undone like and a refused
 * one, with a fake backend behind it.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { decide } from './decisions.ts'
import { usePersonLike } from './usePersonLike.ts'

test('the heart of a profile is as it was left, here or on another screen, and turns back when a like is refused', async () => {
  const post = vi.fn(async () => ({ status: 'match' }))
  const get = vi.fn(async () => ({ has_liked: false, is_match: false }))
  vi.stubGlobal('ApiUtils', { get, post })
  vi.stubGlobal('ToastUtils', { show: vi.fn() })
  const open = () => {
    let its!: ReturnType<typeof usePersonLike>
    // The composable needs a component's setup to run in, so each opened profile is a mount of its
    // own.
    mount({
      setup: () => {
        its = usePersonLike('ben', ref(true), () => {})
        return () => null
      },
    })
    return its
  }
  await decide({ target_profile_secure_id: 'ben', interaction_type: 'like' })
  get.mockResolvedValue({ has_liked: true, is_match: true })
  const profile = open()
  await flushPromises()
  expect(profile.isLiked.value).toBe(true)
  void profile.toggleLike()
  // Checked before the answer is there: the heart turns at once.
  expect(profile.isLiked.value).toBe(false)
  await flushPromises()

  post.mockRejectedValueOnce(Object.assign(new Error(), { status: 403 }))
  get.mockResolvedValue({ has_liked: false, is_match: false })
  const liking = profile.toggleLike()
  expect(profile.isLiked.value).toBe(true)
  await liking
  // The second profile is read without waiting, so its heart must be right from the first moment.
  expect([profile.isLiked.value, open().isLiked.value]).toEqual([false, false])
})
