import type { Connection, Listeners } from '#core/globals/realtime.ts'
import { listen } from '#core/realtime/listen.ts'

/**
 * What each subject does about events, whatever the person looks at. It comes with the app's first script: whatever is
 * large, a handler fetches when it is needed.
 */
const subjects = import.meta.glob<Listeners>('../*/events.ts', { eager: true, import: 'default' })

export function bindSubjects(connection: Connection) {
  for (const listeners of Object.values(subjects)) listen(connection, listeners)
}
