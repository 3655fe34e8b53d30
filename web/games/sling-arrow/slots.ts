/*
 * Keeps four slots in one array that the cards change and `players` reads. A tap replaces the
 * slot's kind and renders all cards again from the array.
 */
import { element } from '#web/frame/dom.ts'
import { haptic } from '../kit/app.ts'
import { byId } from '../kit/dom.ts'
import type { Level } from './levels.ts'
import { makePlayer, PCOLS, type Slot } from './players.ts'

/**
 * Three taps lead back to the start: human, bot, empty, human.
 */
const SCYCLE: Record<Slot, Slot> = { human: 'bot', bot: 'empty', empty: 'human' }
const WORDS: Record<Slot, (n: number) => [sign: string, label: string, hint: string]> = {
  human: n => ['YOU', `P${n} Human`, 'Tap: Bot'],
  bot: n => ['BOT', `P${n} Bot`, 'Tap: Off'],
  empty: n => ['+', `Slot ${n}`, 'Tap: Human'],
}

/** Who plays on this device; each tap on a card changes it. */
export function slotPicker() {
  // A player keeps the index of its slot even when slots before it are empty: human, empty, bot
  // gives players for slots 0 and 2.
  const slots: Slot[] = ['human', 'empty', 'empty', 'empty']
  const cards = slots.map((_, n) => {
    const card = element('button', 'slot')
    card.type = 'button'
    card.style.setProperty('--tint', PCOLS[n]!)
    card.addEventListener('click', () => {
      slots[n] = SCYCLE[slots[n]!]
      haptic('light')
      renderSlots()
    })
    return card
  })
  byId('psWrap').replaceChildren(...cards)

  function renderSlots() {
    cards.forEach((card, n) => {
      const kind = slots[n]!
      // Indices count from 0, the labels from 1.
      const [sign, label, hint] = WORDS[kind](n + 1)
      card.dataset.kind = kind
      card.replaceChildren(element('b', '', sign), element('span', '', label), element('small', '', hint))
    })
  }
  renderSlots()
  return {
    /** One player for each slot that isn't empty. */
    players: (level: Level) =>
      slots.flatMap((kind, slot) => (kind === 'empty' ? [] : [makePlayer(kind, slot, level)])),
  }
}
