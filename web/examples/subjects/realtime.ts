/*
 * Imitates realtime news by dispatching the window events by hand, so that listeners react without
 * a connection.
 */
import { gameKeys } from '#core/storage/games.ts'
import type { Subject } from '../subject.ts'

const tell = (name: keyof WindowEventMap, detail?: unknown) =>
  window.dispatchEvent(new CustomEvent(name, { detail }))

export default {
  title: 'Realtime',
  buttons: {
    'Network lost': () => tell('lu:network-offline'),
    'Network back': () => tell('lu:network-online'),
    'Match found': () => {
      // Stored first because `dispatchEvent` runs its listeners before it returns; one that reads
      // this key finds the entry.
      localStorage.setItem(gameKeys.quickMatch, JSON.stringify({ game_ids: ['lines'], at: Date.now() }))
      tell('lu:game-match-ready', { match_id: '1', game: 'lines', opponent: { nick_name: 'Ben' } })
    },
  },
} satisfies Subject
