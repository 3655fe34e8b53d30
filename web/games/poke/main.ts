/*
 * Wires the game together around one visit object that the versus match, the animals, the
 * collection and the shop share. Loading the first landscape on the last line sets everything
 * going: once its terrain is mapped, the match and the animals begin and the page waits for a
 * first tap. From then on each poke runs through the `poked` callback, which plays the effects,
 * books the poke in the visit and tells the match whether it ended a level. A later change of
 * landscape clears the animals and sends out new ones.
 */
import '../kit/page.css'
import './style.css'
import './panels.css'
import { byId } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import { spawnBurst } from './burst.ts'
import { collection } from './collection.ts'
import { showLevelUp, updateLevelHUD } from './hud.ts'
import { landscape, toggleMap } from './landscape.ts'
import { startMusic, toggleMusic } from './music.ts'
import { play } from './play.ts'
import { shop } from './shop.ts'
import { allAnimalList } from './shop-list.ts'
import { playLevelUpSound, playPokeSound, unlock } from './sound.ts'
import { themePicker } from './theme-picker.ts'
import { versus } from './versus.ts'
import { newVisit, onPoke } from './visit.ts'
import { ANIMAL_SOUNDS } from './voices.ts'

const visit = newVisit()
const match = versus(visit)

const animals = play({
  visit,
  // Has to stay a function: `place` is declared further down, so reading it here directly would
  // throw. It also gives each arrival the terrain of the moment, not the first one.
  terrain: () => place.terrain,
  nameOf: emoji => allAnimalList.find(animal => animal.emoji === emoji)?.name ?? emoji,
  poked(emoji, x, y) {
    playPokeSound(emoji)
    pulse('light')
    spawnBurst(x, y)
    const reward = onPoke(visit, emoji)
    updateLevelHUD(visit)
    // `onPoke` gives a reward only for the poke that ends a level; any other poke counts as a
    // plain one for the match.
    if (!reward) return match.poked()
    // The visit is already on the next level here, so the finished one is one less: the reward
    // that leads to level 2 is shown for level 1.
    showLevelUp(visit.level - 1, reward)
    playLevelUpSound()
    match.levelUp()
    // On reaching level 3, 6, 9 and so on, three extra animals come out, at 0, 180 and 360 ms.
    if (visit.level % 3 === 0) animals.spawnInTurn(['grass', 'tree', 'sky'], 180)
  },
})

let gameStarted = false
/**
 * Must come after `animals`, because `animals.clear` is read at once.
 */
const place = landscape({
  cleared: animals.clear,
  mapped(isSwitch) {
    // A landscape chosen before the first one was ready arrives as a switch too, but the game has
    // not started then: it gets the normal beginning below and not this extra group.
    if (gameStarted && isSwitch)
      animals.spawnInTurn(['grass', 'grass', 'grass', 'tree', 'tree', 'sky', 'sky'], 220)
    if (gameStarted) return
    gameStarted = true
    match.begin()
    animals.begin()
    awaitFirstTap()
  },
})

/** The first tap beside the animals begins the music, and the first click fills the screen. */
function awaitFirstTap() {
  // Either event may come first, so both listeners go at once and the music is started a single
  // time. Without the check for the music button, a touch there would start the music and the
  // click that follows would switch it off again.
  const begin = ({ target }: Event) => {
    document.body.removeEventListener('touchstart', begin)
    document.body.removeEventListener('click', begin)
    // The music's own button says by itself what it does.
    if (byId('musicBtn').contains(target as Node)) return
    unlock()
    startMusic()
  }
  document.body.addEventListener('touchstart', begin, { passive: true })
  document.body.addEventListener('click', begin)
  // Kept apart from `begin`, as it waits for a click even when a touch has already started the
  // music. Browsers without the method skip the whole chain, and a refusal is ignored.
  document.body.addEventListener(
    'click',
    () => document.documentElement.requestFullscreen?.().catch(() => {}),
    { once: true },
  )
}

byId('musicBtn').addEventListener('click', () => {
  // Must come first: without an audio context `startMusic` returns without doing anything.
  unlock()
  toggleMusic()
})
byId('mapBtn').addEventListener('click', toggleMap)
themePicker(place)
collection(visit)
shop(visit, ({ emoji }) => {
  // Only fills a gap: an animal with an entry keeps it, while the crocodile, which has none, gets
  // this one when it is bought.
  ANIMAL_SOUNDS[emoji] ??= '🐦'
  updateLevelHUD(visit)
})
void place.loadTheme(0, false)
