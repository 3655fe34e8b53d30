import type { Connection, Listeners } from '#core/globals/realtime.ts'
import { listen } from '#core/realtime/listen.ts'

/** What each subject does about events on every page, in the app too. It comes with every page: keep it small. */
const subjects = import.meta.glob<Listeners>('../*/events.ts', { eager: true, import: 'default' })

/** Comes before all other listeners of the connection. */
export function bindSubjects(connection: Connection) {
  for (const listeners of Object.values(subjects)) listen(connection, listeners)
}
