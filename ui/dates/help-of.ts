import { ref } from 'vue'
import type { HelpState } from '#core/dates/help.ts'
import { helpStateOf } from '#core/dates/own-help.ts'

const changes = ref(0)
window.addEventListener('lu:help-changed', () => changes.value++)

/** How the call for help from a date stands, for whoever shows it. */
export function helpOf(id: number): HelpState {
  void changes.value
  return helpStateOf(id)
}
