/*
 * Covers the words for times, standing and trust, and the actions on a party: opening it, sending
 * its host a gift and sharing its link. `openPage` takes a function that answers requests in place
 * of the backend, and collects the toasts that the actions raise. Browser features and shared
 * dialogs are stubbed in the tests that need them.
 */
import { expect, test, vi } from 'vitest'
import type { GiftModalOptions } from '#core/globals/modals.ts'
import { partyOf } from '#core/parties/own-parties.ts'
import { openPartyModal } from '../detail/open.ts'
import { state } from '../state.ts'
import { openPage, party } from '../test-page.ts'
import { formatPartyDate, formatRelativeTime, getPartyStatusLabel, trustTierLabel } from './format.ts'
import { deriveHostTier, sendFlowerToHost, trustTierColour } from './host.ts'
import { shareParty } from './share.ts'
import { getPartyTypeLabel } from './types.ts'
import { viewPartyDetails } from './view-details.ts'

/**
 * Without a zone the string is read as local time. `at` counts minutes from it, negative ones
 * lying in the past.
 */
const now = new Date('2025-03-15T20:00:00').getTime()
const at = (minutes: number) => new Date(now + minutes * 60_000).toISOString()

test('how long ago something was', () => {
  // Each pair sits on either side of a step: 59 minutes and 60, 23 hours 59 minutes and 24 hours.
  // The first age lies five minutes ahead.
  const ages = [5, -0.5, -59, -60, -23 * 60 - 59, -24 * 60].map(minutes =>
    formatRelativeTime(at(minutes), now),
  )
  expect(ages).toEqual(['just now', 'just now', '59m ago', '1h ago', '23h ago', '1d ago'])
  expect([formatRelativeTime('soon'), formatRelativeTime(null)]).toEqual(['', ''])
})

test('when a party is, and where it stands', () => {
  // `\s` matches both a plain space and the narrow no-break space that some versions of the locale
  // data put before "PM".
  expect(formatPartyDate('2025-03-15T20:00:00')).toMatch(/^Sat, Mar 15, 8:00\sPM$/)
  expect([formatPartyDate(''), formatPartyDate('some day')]).toEqual(['TBD', 'some day'])
  const status = (begins: number | null, ends?: number) =>
    getPartyStatusLabel(
      {
        party_date: begins === null ? null : at(begins),
        party_end_date: ends === undefined ? null : at(ends),
      },
      now,
    )
  // The third party starts right now and names no end, so it is past at once. The fourth ends at
  // this very moment and is still active.
  expect([status(null), status(1), status(0), status(0, 0), status(-9, -1)]).toEqual([
    'Draft',
    'Upcoming',
    'Past',
    'Active',
    'Past',
  ])
  // 'constructor' is a property that every plain object inherits, so a careless lookup by key
  // would find something for it.
  expect(['karaoke', 'other', 'constructor', null].map(getPartyTypeLabel)).toEqual([
    'Karaoke',
    'Party',
    'Party',
    'Party',
  ])
})

test('how far a host is trusted', () => {
  // Scores on both sides of the limits: 80 and 79, 20 and 19. A score of 0 is still a score and
  // yields a tier; only a missing one gives null.
  const tiers = [80, 79, 20, 19, 0, undefined].map(host_reputation => deriveHostTier({ host_reputation }))
  expect(tiers).toEqual(['trusted', 'established', 'new', 'at_risk', 'at_risk', null])
  expect(deriveHostTier({ host_trust_tier: 'building', host_reputation: 90 })).toBe('building')
  expect([trustTierLabel('at_risk'), trustTierLabel('Legend')]).toEqual(['At Risk', 'Legend'])
  expect(trustTierColour('Legend')).toBe(trustTierColour('new'))
})

test('the party that was asked for last opens, by itself or under its name', async () => {
  // Keeps the resolver of each request, so that the test decides in which order the answers
  // arrive.
  const answers: ((reply: unknown) => void)[] = []
  const { toasts } = openPage(() => new Promise(resolve => answers.push(resolve)))
  const [first, second] = [viewPartyDetails(1), viewPartyDetails(2)]
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  // The later request is answered first, with a bare record, and the earlier one afterwards, with
  // the record under `party`. By then the earlier call is no longer the latest, so its party must
  // not replace the second.
  answers[1]!(party(2))
  answers[0]!({ party: party(1) })
  await Promise.all([first, second])
  expect(state.openParty).toBe(2)
  const failing = viewPartyDetails(3)
  await vi.waitFor(() => expect(answers).toHaveLength(3))
  answers[2]!(404)
  await failing
  // A failed read leaves the open party as it was and says so once; the overtaken request raised
  // no toast.
  expect([toasts, state.openParty]).toEqual([['Error loading party details'], 2])
})

test('a gift to the host counts once it was sent', () => {
  const { toasts } = openPage(() => ({}))
  const host = { host_profile_secure_id: 'h', host_nickname: '' }
  openPartyModal(party(1, host))
  // Without the host's id nothing happens, not even a toast. The next call has the id but finds no
  // `GiftingUtils`, which accounts for the single toast.
  sendFlowerToHost(party(1))
  sendFlowerToHost(party(1, host))
  expect(toasts).toEqual(['Gift feature loading...'])
  const asked: GiftModalOptions[] = []
  vi.stubGlobal('GiftingUtils', { openGiftModal: async (options: GiftModalOptions) => asked.push(options) })
  sendFlowerToHost(party(1, host))
  expect(asked).toMatchObject([{ receiverSecureId: 'h', receiverName: 'the host' }])
  // The count goes up only when the dialog reports success. The record held none, so it starts
  // from 0 and becomes 1.
  asked[0]!.onSuccess!()
  expect(partyOf(1).value.value?.host_gifts_received_count).toBe(1)
})

// Each row gives the outcome, the browser's `share` function, what ends up copied, and the toasts.
// An undefined `share` stands for a browser without a share sheet. Closing the sheet raises an
// AbortError, which counts as the viewer's choice and must not lead to copying.
test.each([
  ['shared', async () => {}, [], []],
  ['called off', () => Promise.reject(new DOMException('', 'AbortError')), [], []],
  [
    'copied where sharing fails',
    () => Promise.reject(new Error()),
    ['copied'],
    ['Link copied to clipboard!'],
  ],
  ['copied', undefined, ['copied'], ['Link copied to clipboard!']],
  ['not to be had', undefined, [], ['Failed to copy link']],
])('the link of a party is %s', async (_, share, copied, toasts) => {
  const page = openPage(() => ({}))
  vi.spyOn(console, 'warn').mockReturnValue()
  const written: string[] = []
  const clipboard = {
    async writeText(text: string) {
      // A row that expects nothing copied gets a clipboard that refuses; this matters for the last
      // row, where copying is tried and fails.
      if (!copied.length) throw new Error()
      written.push(text)
    },
  }
  vi.stubGlobal('navigator', { share, clipboard })
  await shareParty(party(7))
  expect(page.toasts).toEqual(toasts)
  expect(written).toEqual(copied.map(() => `${location.origin}/parties?party=7`))
})
