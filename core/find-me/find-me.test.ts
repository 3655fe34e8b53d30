import { expect, it, vi } from 'vitest'
import { advancedCount, findMeQuery, formatHeight, newFindMeFilters } from './filters.ts'
import { ownStatuses } from './own-statuses.ts'
import { countOf, initialOf, placeOf, plainName } from './people.ts'

it('a search sends the filters that hide somebody, in their order', () => {
  const filters = newFindMeFilters()
  const plain = 'distance_max=500&age_min=18&age_max=99&sort=distance'
  expect(String(findMeQuery({ filters, statuses: [] }))).toBe(plain)
  expect(String(findMeQuery({ filters, statuses: [], tellDistance: true }))).toBe(`distance_min=1&${plain}`)

  Object.assign(filters, { heightMin: 60, weightMax: 200, gender: 'Other', languages: ['French', 'Hindi'] })
  const query = findMeQuery({
    filters,
    statuses: ['Chess', 'A walk'],
    position: { latitude: 0, longitude: 7.5 },
  })
  expect(decodeURIComponent(String(query))).toBe(
    'statuses=Chess,A+walk&distance_max=500&age_min=18&age_max=99&height_min=60&weight_max=200&languages=French,Hindi&gender=Other&sort=distance&lat=0&lng=7.5',
  )
  expect([advancedCount(newFindMeFilters()), advancedCount(filters)]).toEqual([0, 3])
})

it('people read well whatever the backend calls things', () => {
  const sky = { profile_secure_id: 'a', nick_name: 'Sky, 28', statuses: ['Chess'] }
  const nobody = { profile_secure_id: 'b', activity_statuses: [{ name: 'Chess', emoji: '♟️' }] }
  expect([sky, nobody].map(plainName)).toEqual(['Sky', 'Anonymous'])
  expect([initialOf('sky', 'U'), initialOf('', 'U'), initialOf(undefined, 'You')]).toEqual(['S', 'U', 'YOU'])
  expect([countOf([sky, nobody], 'Chess'), countOf([sky, nobody], 'Che')]).toEqual([2, 0])
  expect([placeOf({ lat: 0, lng: 5 }), placeOf({ lat: 4 }), placeOf({ lat: 4, lng: 5 })]).toEqual([
    null,
    null,
    [4, 5],
  ])
  expect([70, 72, 0, null].map(formatHeight)).toEqual(['5\'10"', '6\'0"', '', ''])
})

const eight = ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h']
const settled = () => new Promise(done => setTimeout(done))

it('a change made before the list was read loses nothing of it', async () => {
  const read = vi.fn<() => Promise<string[]>>().mockRejectedValueOnce(new Error('down'))
  const save = vi.fn(async (_: readonly string[]) => {})
  let shown: readonly string[] = []
  const own = ownStatuses({
    read,
    save,
    show: names => {
      shown = names
    },
  })
  await expect(own.load()).rejects.toThrow('down')

  let answer = (_: string[]) => {}
  read.mockImplementationOnce(
    () =>
      new Promise(done => {
        answer = done
      }),
  )
  own.toggle('x')
  expect([shown, save.mock.calls]).toEqual([['x'], []])
  answer(eight)
  await settled()
  expect(shown).toEqual([...eight, 'x'])
  expect(save.mock.calls).toEqual([[[...eight, 'x']]])
})

it('saves follow each other, and the last one holds what is shown', async () => {
  const sent: { names: readonly string[]; done: () => void }[] = []
  const save = (names: readonly string[]) =>
    new Promise<void>(done => {
      sent.push({ names, done })
    })
  const own = ownStatuses({ read: async () => eight, save, show: () => {} })
  await own.load()
  expect([own.toggle('i'), own.toggle('j'), own.toggle('k'), own.toggle('a')]).toEqual([
    true,
    true,
    false,
    true,
  ])
  expect(sent).toHaveLength(1)
  sent[0]!.done()
  await settled()
  expect(sent).toHaveLength(2)
  expect(sent[1]!.names).toEqual([...eight.slice(1), 'i', 'j'])
  sent[1]!.done()

  // Only here: the stored list stays until the next change.
  own.forget()
  await settled()
  expect(sent).toHaveLength(2)
})

it('what could not be saved goes out with the network, whatever the search has forgotten since', async () => {
  const save = vi.fn(async (_: readonly string[]) => {}).mockRejectedValueOnce(new Error('offline'))
  const own = ownStatuses({ read: async () => ['a'], save, show: () => {} })
  await own.load()
  own.toggle('b')
  await settled()
  own.forget()
  own.tryAgain()
  await settled()
  own.tryAgain()
  expect(save.mock.calls).toEqual([[['a', 'b']], [['a', 'b']]])
})
