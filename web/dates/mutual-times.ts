/*
 * Builds a button and a row that work together: a press fetches the common times and fills the row
 * with a chip for each, and a press on a chip hands its time to `take`. The caller places both
 * elements.
 */
import { fetchMutualTimes } from '#core/dates/api.ts'
import type { MutualAvailability } from '#core/records/dates.ts'
import { element } from '../frame/dom.ts'
import { button } from '../modal/parts.ts'
import { workOnPress } from '../modal/send.ts'

/** A button that looks for times at which both people are free, and the row in which it offers them. */
export function mutualTimes(profileSecureId: string, take: (time: Date) => void) {
  const row = element('div', 'times')
  row.ariaLive = 'polite'
  row.hidden = true
  const find = button('Find Mutual Times', 'quiet')
  find.className = 'link'

  function chip({ datetime, label }: MutualAvailability['slots'][number]) {
    const made = button(label, 'quiet', () => {
      take(new Date(datetime))
      // At most one chip is marked as pressed, so the marks of the others are taken back here.
      for (const other of row.querySelectorAll('.chip')) other.ariaPressed = String(other === made)
    })
    made.className = 'chip'
    made.ariaPressed = 'false'
    return made
  }

  async function search() {
    row.hidden = true
    // Without this, a second search would add its chips to those of the first.
    row.replaceChildren()
    try {
      const { slots } = await fetchMutualTimes(profileSecureId)
      row.append(...(slots.length ? slots.map(chip) : ['No overlapping times found. Enter a time manually.']))
    } catch {
      // The failure ends here as text in the row, which is shown below in either case.
      row.append("Couldn't load mutual times.")
    }
    row.hidden = false
  }
  workOnPress({ button: find, busy: 'Finding...', ready: () => true }, search)
  return { find, row }
}
