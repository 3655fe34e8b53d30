import { beforeEach, expect, it, vi } from 'vitest'
import { late, openPage } from '../test-page.ts'
import {
  cancelQuickMatch,
  closeLobby,
  lobby,
  lobbySearching,
  lobbyTimedOut,
  openLobby,
  startQuickMatch,
} from './lobby.ts'
import { toggleQuickPlay } from './quick-play.ts'
import { followSearch, onSearchStopped, search } from './search.ts'

let isOpen: boolean
const presence = {
  isOpen: () => isOpen,
  start: vi.fn(async (_games: string[], _preferred: string | null): Promise<boolean> => (isOpen = true)),
  stop: vi.fn(async () => {
    isOpen = false
  }),
}
let page: ReturnType<typeof openPage>
beforeEach(() => {
  isOpen = false
  presence.start.mockClear()
  page = openPage()
  vi.stubGlobal('QuickMatchPresence', presence)
  // The search state outlives a test; with `isOpen` false this puts it back to idle.
  followSearch()
})
/**
 * Ends a search from outside. Unlike `stopSearch`, this records in `lapsedIn` where it was begun.
 */
const stop = () => {
  isOpen = false
  onSearchStopped()
}

it('searches in every game that two can play, until it is stopped', async () => {
  await toggleQuickPlay()
  const [games, preferred] = presence.start.mock.lastCall!
  expect([games.length, games.includes('whodunit'), preferred]).toEqual([17, false, 'tap-duel'])
  expect(search.status).toBe('searching')
  await toggleQuickPlay()
  expect([search.status, isOpen]).toEqual(['idle', false])
  vi.stubGlobal('QuickMatchPresence', undefined)
  await toggleQuickPlay()
  expect(page.toasts).toEqual(['Matchmaking unavailable — reload the page'])
})

it('leaves the search of a lobby that closes to the page', async () => {
  openLobby('snake')
  lobby.lobbyAnyGame = true
  await startQuickMatch()
  // When any game will do, the lobby's own game is still passed as the preferred one.
  expect(presence.start.mock.lastCall![1]).toBe('snake')
  expect(lobbySearching.value).toBe(true)
  closeLobby()
  // `closeLobby` resets the state, but the open connection keeps it at "searching", now under the
  // page.
  expect([search.status, search.from]).toEqual(['searching', 'page'])
  // The next lobby has a search of its own.
  openLobby('lines')
  expect(lobbySearching.value).toBe(false)
  await startQuickMatch()
  // Starting from the new lobby replaces the search that the page had taken over.
  expect(presence.start.mock.lastCall).toEqual([['lines'], null])
  stop()
  expect([lobbySearching.value, lobbyTimedOut.value]).toEqual([false, true])
  await startQuickMatch()
  expect(lobbyTimedOut.value).toBe(false)
})

it('says nothing of a search that was given up before it had begun', async () => {
  const { reply, give } = late()
  presence.start.mockReturnValueOnce(reply as Promise<boolean>)
  openLobby('lines')
  const searching = startQuickMatch()
  // Cancelling raises the count of choices while `start` still waits, so its later `false` is
  // outdated and brings no toast.
  await cancelQuickMatch()
  give(false)
  await searching
  expect([search.status, page.toasts]).toEqual(['idle', []])
  // The same `false` without a cancellation is a real failure and is told.
  presence.start.mockResolvedValueOnce(false)
  await startQuickMatch()
  expect([lobbySearching.value, page.toasts]).toEqual([
    false,
    ['Could not join matchmaking. Please try again.'],
  ])
})
