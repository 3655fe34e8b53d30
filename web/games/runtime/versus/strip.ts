import { element } from '#web/frame/dom.ts'
import { avatar, fillAvatar, initial } from './element.ts'
import type { Peer } from './peer.ts'

export type PeerState = 'waiting' | 'playing' | 'reconnecting' | 'finished'

function row(kind: 'own' | 'peer', name: string, letter: string, state: string, score: string) {
  const parts = {
    avatar: avatar(letter),
    name: element('span', 'mp-name', name),
    state: element('span', 'mp-state', state),
    score: element('span', 'mp-score', score),
    dot: element('span', 'mp-dot'),
  }
  // Games that join late read the peer's name and state here.
  parts.name.dataset.mp = `${kind}-name`
  const line = element('div', `mp-strip-row ${kind}`, ...Object.values(parts))
  return { ...parts, line }
}

/** The two players and their scores, over the running game. It takes no touches. */
export function versusStrip() {
  const own = row('own', 'You', 'Y', 'YOU', '0')
  own.line.classList.add('is-playing')
  const peer = row('peer', 'Opponent', '?', 'WAITING', '--')
  peer.line.classList.add('is-waiting')
  const meta = element('div', 'mp-meta')
  meta.hidden = true
  let state: PeerState = 'waiting'

  return {
    root: element('div', 'mp-strip', own.line, peer.line, meta),
    showOwnScore(score: number) {
      own.score.textContent = String(score)
    },
    showPeerScore(score: number) {
      peer.score.textContent = String(score)
    },
    showPeerName(name: string) {
      peer.name.textContent = name
    },
    showPeer({ name, avatarUrl }: Peer, named: boolean) {
      peer.name.textContent = name
      fillAvatar(peer.avatar, named ? initial(name) : '?', avatarUrl)
    },
    get peerState() {
      return state
    },
    showPeerState(next: PeerState, label: string) {
      peer.line.classList.replace(`is-${state}`, `is-${next}`)
      state = next
      peer.state.textContent = label
    },
    pulse() {
      peer.dot.animate?.({ scale: [1, 1.8, 1] }, 400)
    },
    /** Level, lives and progress, as far as they are numbers. */
    showMeta(given: unknown) {
      if (!given || typeof given !== 'object') return
      const [level, lives, progress] = ['level', 'lives', 'progress'].map(key =>
        Number((given as Record<string, unknown>)[key]),
      ) as [number, number, number]
      if (!Number.isFinite(level) && !Number.isFinite(progress)) return
      meta.hidden = false
      meta.replaceChildren()
      if (Number.isFinite(level)) meta.append(`Level ${level}`)
      if (Number.isFinite(lives)) meta.append(` · ${'♥'.repeat(Math.max(0, Math.min(5, Math.floor(lives))))}`)
      if (!Number.isFinite(progress)) return
      const fill = element('span', 'mp-fill')
      fill.style.width = `${Math.round(Math.max(0, Math.min(1, progress)) * 100)}%`
      meta.append(element('span', 'mp-bar', fill))
    },
  }
}
