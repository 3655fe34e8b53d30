import { nextTick } from 'vue'

/** A gift that was pressed stays in sight when the sheet's foot takes its room. */
export async function keepInSight({ currentTarget }: Event) {
  await nextTick()
  if (currentTarget instanceof Element) currentTarget.scrollIntoView({ block: 'nearest', behavior: 'smooth' })
}
