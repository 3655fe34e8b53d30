/*
 * Holds back the answer about one person while the dialog is opened for another, and checks that
 * the late answer neither closes that dialog nor clears its reason.
 */
import { expect, test } from 'vitest'
import { stepUp } from '../frame/step-up.ts'
import { playBackend } from '../test-backend.ts'
import { askToSuspend, closeSanction, isDeciding, sanction, suspendUser } from './sanctions.ts'

test('a late answer about one person leaves the question about the next one alone', async () => {
  stepUp.mfaSessionToken = 'proof'
  let answer!: () => void
  const { asked } = playBackend({
    'POST users/1/suspend': () =>
      new Promise(resolve => {
        answer = () => resolve({})
      }),
    'POST users/2/suspend': () => ({}),
  })
  const ask = (user_id: number) => {
    // Opening for a different person empties the typed fields, so the reason is set afterwards.
    askToSuspend({ user_id, name: `No. ${user_id}`, failed: 'Failed to suspend' })
    sanction.suspendReason = `Reason ${user_id}`
  }
  ask(1)
  const first = suspendUser()
  closeSanction()
  ask(2)
  // Without an argument isDeciding asks about the dialog's present target, here person 2.
  expect([isDeciding(1), isDeciding()]).toEqual([true, false])
  answer()
  await first
  // decide compares its own user with the present target, 1 with 2, and leaves the dialog alone.
  expect(sanction).toMatchObject({ showSuspendModal: true, suspendReason: 'Reason 2' })
  await suspendUser()
  expect(asked.map(({ what }) => what)).toEqual(['POST users/1/suspend', 'POST users/2/suspend'])
  expect(sanction.showSuspendModal).toBe(false)
})
