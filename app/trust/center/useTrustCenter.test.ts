import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { useTrustCenter } from './useTrustCenter.ts'

/** Every load asks three times: for the score, the status and the history. */
const asked: { resolve: (reply: unknown) => void; reject: (error: Error) => void }[] = []
beforeEach(() => {
  asked.length = 0
  const get = () => new Promise((resolve, reject) => asked.push({ resolve, reject }))
  vi.stubGlobal('ApiUtils', { get })
})

async function begin(center: ReturnType<typeof useTrustCenter>) {
  void center.load()
  await flushPromises()
  const three = asked.splice(0)
  expect(three).toHaveLength(3)
  return {
    answer: (score: unknown) => {
      for (const [index, { resolve }] of three.entries()) resolve([score, {}, []][index])
      return flushPromises()
    },
    fail: () => {
      for (const { reject } of three) reject(new Error('offline'))
      return flushPromises()
    },
  }
}

test('nobody is told a score before one is known, also while it is tried again', async () => {
  const center = useTrustCenter()
  await (await begin(center)).fail()
  expect([center.loading.value, center.failed.value]).toEqual([false, true])
  const second = await begin(center)
  expect([center.loading.value, center.failed.value]).toEqual([true, false])
  await second.answer({ score: 84 })
  expect([center.loading.value, center.own.value?.score]).toEqual([false, 84])

  // From now on a lost network takes nothing away; an empty record does, until the next one.
  await (await begin(center)).fail()
  expect([center.failed.value, center.own.value?.score]).toEqual([false, 84])
  await (await begin(center)).answer(null)
  expect(center.failed.value).toBe(true)
  await (await begin(center)).answer({ score: 85 })
  expect([center.failed.value, center.own.value?.score]).toEqual([false, 85])
})

test('of two loads that overlap, the newer one holds if it brings something', async () => {
  const center = useTrustCenter()
  const [older, newer] = [await begin(center), await begin(center)]
  await newer.answer({ score: 60 })
  await older.answer({ score: 40 })
  expect(center.own.value?.score).toBe(60)

  const [good, lost] = [await begin(center), await begin(center)]
  await lost.fail()
  await good.answer({ score: 65 })
  expect(center.own.value?.score).toBe(65)
})
