/*
 * Checks that what the person is told about a refused unblocking depends on the list, not on the
 * refusal. The deletion fails with the same 404 both times, and only what `get` answers changes.
 */
import { expect, test, vi } from 'vitest'
import type { BlockedUser } from '#core/records/blocks.ts'
import { blockedPeople, unblock } from './own-blocks.ts'

test('a refused block stays, and one that was lifted elsewhere is lifted', async () => {
  const toasts: string[] = []
  const get = vi.fn()
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
  const refuse = async () => Promise.reject(Object.assign(new Error('Request failed'), { status: 404 }))
  vi.stubGlobal('ApiUtils', { get, delete: refuse })
  const people = ['a', 'b'].map(profile_secure_id => ({ profile_secure_id }) as BlockedUser)
  get.mockResolvedValue(people)
  await blockedPeople.read()
  await unblock('a')
  expect([toasts, blockedPeople.value.value]).toEqual([['Failed to unblock user'], people])
  // Now "a" is gone from the list, so the same refusal counts as done.
  get.mockResolvedValue(people.slice(1))
  await unblock('a')
  expect([toasts.at(-1), blockedPeople.value.value]).toEqual(['User unblocked', people.slice(1)])
})
