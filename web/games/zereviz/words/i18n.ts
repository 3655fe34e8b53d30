/*
 * Builds the game's places, questions and interface texts for English and Vietnamese and puts them
 * on window for the pages.
 */
import type { ZerevizLocation } from '#core/globals/games.ts'
import { languages } from '../../kit/languages.ts'
import { en } from './en.ts'
import { emojis, type PlaceId, questionIds, type Words } from './ids.ts'
import { vi } from './vi.ts'

/** Places and questions as the game deals them, in a fixed order. */
function content({ places, questions, ui }: Words) {
  // The order comes from emojis, not from the translation, so an index means the same place in
  // both languages.
  const locations = Object.entries(emojis).map(([id, emoji]): ZerevizLocation => {
    const [name, ...roles] = places[id as PlaceId]
    return { id, emoji, name, roles }
  })
  return { locations, questions: questionIds.map(id => ({ id, text: questions[id] })), ui }
}

const { texts, content: active } = languages('zerevizLang', { en: content(en), vi: content(vi) })

window.ZerevizI18n = {
  ...texts,
  // Asks active() at each call, so the list isn't fixed when the module loads.
  getLocations: () => active().locations,
  getQuestions: () => active().questions,
}
