/*
 * Plays one side of a two-round guessing game with pauses between its lines. `hearZereviz` takes
 * what the other side sends, updates the `Duel` kept for that run, and replies at once or leaves
 * one delayed line in `next`. `playZereviz` has to be called repeatedly, as it alone sends that
 * line once its time has come. In round one this side asks five cards and then guesses; in round
 * two it answers and judges the guess.
 */
import type { Run } from './scripts.ts'

/** Twelve of the game's places. */
const DECK = 'beach casino hospital airplane circus school restaurant zoo castle ski concert library'.split(
  ' ',
)
const CARDS = ['q1', 'q3', 'q5', 'q7', 'q9']
/** Between one thing that it says and the next. */
const THINKS_SECONDS = 1.5

interface Duel {
  round: number
  /** Answers heard in this round. */
  heard: number
  secret: string
  wins: { own: number; theirs: number }
  /** What it says next, and when. */
  next?: { at: number; say: () => void }
}
const duels = new WeakMap<Run, Duel>()
function duelOf(run: Run): Duel {
  const duel = duels.get(run) ?? { round: 0, heard: 0, secret: '', wins: { own: 0, theirs: 0 } }
  duels.set(run, duel)
  return duel
}

export function playZereviz(run: Run) {
  const duel = duelOf(run)
  if (!duel.next || run.seconds < duel.next.at) return
  const { say } = duel.next
  // Cleared before the call, so that a line scheduled while `say` runs is not wiped out.
  duel.next = undefined
  say()
}

/** It draws the lowest number: the other side hides first, and this one in the second round. */
export function hearZereviz(run: Run, action: string, given: unknown) {
  const duel = duelOf(run)
  const payload = Object(given) as Record<string, unknown>
  const { round, wins } = duel
  const soon = (say: () => void) => {
    duel.next = { at: run.seconds + THINKS_SECONDS, say }
  }
  // Reads `duel.round` when it is sent; `round` above still holds the number from before a
  // `round_start`.
  const ask = () => run.say('ask', { round: duel.round, cardId: CARDS[duel.heard] })
  const score = (own: number, theirs: number) => {
    duel.wins = { own, theirs }
    run.score(own)
  }

  if (action === 'hello') run.say('hello', { nonce: 1, heard: payload.nonce })
  if (action === 'round_start' && payload.round !== round) {
    Object.assign(duel, { round: payload.round, heard: 0 })
    const deck = payload.deck as string[]
    // Round 1 takes index 3, the fourth place of the deck that was sent. The answers do not change
    // this choice.
    duel.secret = deck[Number(payload.round) * 3]!
    soon(ask)
  }
  if (action === 'answer') {
    duel.heard++
    soon(duel.heard < CARDS.length ? ask : () => run.say('guess', { round, locId: duel.secret }))
  }
  if (action === 'round_reveal') {
    score(Number(payload.scoreSeeker), Number(payload.scoreInsider))
    if (round > 1) return
    Object.assign(duel, { round: 2, secret: DECK[4] })
    soon(() => run.say('round_start', { round: 2, deck: DECK, budget: CARDS.length }))
  }
  if (action === 'ask') run.say('answer', { round, cardId: payload.cardId, value: 'sortof' })
  if (action === 'guess') {
    const correct = payload.locId === duel.secret
    score(wins.own + Number(!correct), wins.theirs + Number(correct))
    // `score` has just put a new object into `duel.wins`, so `wins` would give the old points
    // here.
    const [scoreInsider, scoreSeeker] = [duel.wins.own, duel.wins.theirs]
    const end = { locId: duel.secret, insiderRole: 'Juggler', correct, scoreInsider, scoreSeeker }
    run.say('round_reveal', { round, ...end })
  }
}
