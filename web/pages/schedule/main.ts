// A folder is a feature, with its rules, actions and parts of the page side by side:
//   lists     what each tab holds, as cards
//   calendar  the month, and the day that narrows the lists
//   detail    the dialog of one invitation or date, and what can be done there
//   safety    the check before a date, the call for help, the checklist
// `state.ts` holds what several of them read.
import { mountPage } from '#web/frame/mount.ts'
import SchedulePage from './SchedulePage.vue'

mountPage(SchedulePage)
