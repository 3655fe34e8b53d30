import { initials } from '#core/text/initials.ts'
import { element } from '#web/frame/dom.ts'
import { face, fillFace } from '../../kit/faces.ts'
import { isCalm } from '../../kit/motion.ts'
import { ownFace } from '../../kit/own-face.ts'
import type { Peer } from './peer.ts'

export type PeerState = 'waiting' | 'playing' | 'reconnecting' | 'finished'

function row(kind: 'own' | 'peer', face: HTMLElement, name: string, state: string, score: string) {
  const parts = {
    face,
    name: element('span', 'mp-name', name),
    state: element('span', 'mp-state', state),
    score: element('span', 'mp-score', score),
  }
  // Games that join late read the peer's name and state here.
  parts.name.dataset.mp = `${kind}-name`
  const words = element('div', 'mp-words', parts.name, parts.state)
  const line = element('div', `mp-strip-row ${kind}`, face, words, parts.score)
  return { ...parts, words, line }
}

/** How far the own colour reaches across: a lead is seen, not read. */
export const reach = (own: number, theirs: number) =>
  (Math.max(0, own) + 4) / (Math.max(0, own) + Math.max(0, theirs) + 8)

/** The two players and their scores, over the running game. It takes no touches. */
export function versusStrip() {
  const own = row('own', ownFace(), 'You', '', '0')
  own.line.classList.add('is-playing')
  const peer = row('peer', face('?'), 'Opponent', 'WAITING', '--')
  peer.line.classList.add('is-waiting')
  const meta = element('span', 'mp-meta')
  meta.hidden = true
  peer.line.append(meta)
  const root = element('div', 'mp-strip', element('div', 'mp-lead'), own.line, peer.line)
  let state: PeerState = 'waiting'
  const scores = { own: 0, theirs: 0 }
  let shown: Peer | undefined
  const showLead = () => root.style.setProperty('--lead', String(reach(scores.own, scores.theirs)))
  showLead()

  return {
    root,
    showOwnScore(score: number) {
      own.score.textContent = String(score)
      scores.own = score
      showLead()
    },
    showPeerScore(score: number) {
      peer.score.textContent = String(score)
      scores.theirs = score
      showLead()
    },
    showPeer(given: Peer, named: boolean) {
      if (given === shown) return
      shown = given
      peer.name.textContent = given.name
      fillFace(peer.face, named ? initials(given.name) : '?', given.avatarUrl)
    },
    /** What the scores count, such as "LINES": on a desk below each figure, elsewhere above the own one. */
    showUnit(unit: string) {
      for (const { score } of [own, peer]) score.dataset.unit = unit
      own.state.textContent = unit
    },
    showPeerState(next: PeerState, label: string) {
      peer.line.classList.replace(`is-${state}`, `is-${next}`)
      state = next
      peer.state.textContent = label
      // Playing is seen by the score.
      peer.state.classList.toggle('unseen', label === 'PLAYING')
    },
    pulse() {
      if (!isCalm()) peer.face.animate?.({ scale: [1, 1.06, 1] }, 400)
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
      const hasLives = Number.isFinite(lives)
      if (Number.isFinite(level))
        meta.append(element('span', 'mp-level', `Level ${level}${hasLives ? ' · ' : ''}`))
      if (hasLives)
        meta.append(element('span', 'mp-lives', '♥'.repeat(Math.max(0, Math.min(5, Math.floor(lives))))))
      if (!Number.isFinite(progress)) return
      const fill = element('span', 'mp-fill')
      fill.style.width = `${Math.round(Math.max(0, Math.min(1, progress)) * 100)}%`
      meta.append(element('span', 'mp-bar', fill))
    },
  }
}
