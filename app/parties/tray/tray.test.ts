/*
 * Checks the tray's arithmetic on plain numbers first, then the mounted tray and its cards by the
 * events they emit.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import type { Party } from '#core/records/parties.ts'
import { offsetOf, snapAfter, type TraySnap, trayHeight } from './geometry.ts'
import PartyCardTray from './PartyCardTray.vue'
import PartyTrayCard from './PartyTrayCard.vue'

test.each<[TraySnap, number, number, TraySnap]>([
  // Slowly, it goes to the nearest place.
  ['peeking', -100, 1000, 'peeking'],
  ['peeking', -300, 1000, 'expanded'],
  ['peeking', 120, 1000, 'collapsed'],
  ['expanded', 500, 2000, 'collapsed'],
  // A flick goes one step down, and all the way up.
  ['expanded', 60, 100, 'peeking'],
  ['peeking', 60, 100, 'collapsed'],
  ['collapsed', -60, 100, 'expanded'],
])('%s, dragged %i px in %i ms: %s', (snap, way, ms, then) =>
  expect(snapAfter(snap, way, ms, 600)).toBe(then),
)

test('the tray never reaches out of its room', () => {
  // 706 gives 85 percent, rounded down; 320 would give 272 and is raised to the least height of
  // 300; 200 is capped by the room itself.
  expect([706, 320, 200].map(trayHeight)).toEqual([600, 300, 200])
  // 200 less the 220 visible pixels would be negative, which would lift the tray off the bottom.
  expect(offsetOf('peeking', 200)).toBe(0)
})

const party = (more: Partial<Party>) => ({ party_id: 1, party_title: 'A', ...more }) as Party
beforeEach(() =>
  vi.stubGlobal(
    'ResizeObserver',
    class {
      observe() {}
      disconnect() {}
    },
  ),
)

test('a tray without parties and without words stays down, and comes back with the first party', async () => {
  const tray = mount(PartyCardTray, { props: { emptyTitle: '', loading: true } })
  await tray.setProps({ loading: false })
  await tray.find('.head').trigger('click')
  await tray.setProps({ parties: [party({})] })
  await tray.setProps({ parties: [], emptyTitle: 'No parties yet' })
  // The whole list is compared, so one event too many, say from the click on the head, fails as
  // well.
  expect(tray.emitted('snap-change')).toEqual([['peeking'], ['collapsed'], ['peeking']])
  tray.unmount()
})

test.each<[Partial<Party>, string]>([
  [{ user_request_status: 'declined' }, 'Join'],
  [{ join_request_status: 'waitlist' }, 'Waitlist'],
  [{ user_request_status: 'invited' }, 'Invited'],
  [{ is_host: true }, 'Host'],
  [{ is_approved_guest: true }, 'Going'],
])('a card of %j says %s; joining opens nothing', async (more, word) => {
  const card = mount(PartyTrayCard, { props: { party: party({ host_is_verified: true, ...more }) } })
  expect(card.find('.end > :first-child').text()).toBe(word)
  expect(card.text()).not.toContain('by')
  if (word === 'Join') await card.find('.join').trigger('click')
  // `emitted` gives undefined for an event that never came, hence the 0.
  expect(card.emitted('join')?.length ?? 0).toBe(word === 'Join' ? 1 : 0)
  expect(card.emitted('tap')).toBeUndefined()
})
