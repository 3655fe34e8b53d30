/*
 * Shows the sheet of animals by zone, with the catches of each. The list is built anew from the
 * visit's map at each opening, so a catch needs no update here. Call it once for a visit, since it
 * adds the click listeners.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { sheet } from '../kit/sheet.ts'
import { allAnimalList } from './shop-list.ts'
import type { Zone } from './terrain.ts'
import type { Visit } from './visit.ts'

const SECTIONS: [Zone, title: string][] = [
  ['grass', '🌿 Ground Animals'],
  ['tree', '🌳 Tree Animals'],
  ['sky', '☁️ Sky Animals'],
]

/** Every animal of the game, and how often each was caught. */
export function collection({ captured }: Visit) {
  const box = sheet('collModal', undefined, { tapBeside: false })

  function renderCollection() {
    // One entry for each kind caught: three rabbits and a cat give a total of 4 and 2 unique.
    const counts = [...captured.values()]
    setText(
      byId('csTotal'),
      counts.reduce((sum, count) => sum + count, 0),
    )
    setText(byId('csUnique'), counts.length)
    setText(byId('csTotal2'), allAnimalList.length)
    byId('collBody').replaceChildren(
      ...SECTIONS.flatMap(([zone, title]) => [
        element('h3', '', title),
        element(
          'ul',
          '',
          ...allAnimalList
            .filter(animal => animal.zone === zone)
            .map(({ emoji, name }) => {
              // Undefined for an animal not caught yet, which shows "?" and gets no class.
              const count = captured.get(emoji)
              return element(
                'li',
                count ? 'caught' : '',
                element('span', 'picture', emoji),
                element('b', '', name),
                element('span', 'count', count ? `×${count}` : '?'),
              )
            }),
        ),
      ]),
    )
  }

  byId('collClose').addEventListener('click', box.close)
  byId('collBtn').addEventListener('click', () => {
    renderCollection()
    box.open()
    // Comes after opening, as an element that isn't displayed can't be scrolled.
    byId('collBody').scrollTop = 0
  })
}
