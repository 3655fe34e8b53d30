import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { storedToken } from '#web/session/tokens.ts'

/** What was typed isn't lost by a slip: the page asks before it goes. Whoever has signed out goes without a question. */
export function useUnsaved(isUnsaved: () => boolean) {
  const stay = (event: Event) => {
    if (isUnsaved() && storedToken()) event.preventDefault()
  }
  useWindowEvent('beforeunload', stay)
  useWindowEvent('lu:view-leaving', stay)
}
