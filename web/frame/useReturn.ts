import { useWindowEvent } from '#ui/useWindowEvent.ts'

/** Runs `reset` when a step back or forth shows the page again as it was left, its buttons still at work. */
export const useReturn = (reset: () => unknown) =>
  useWindowEvent('pageshow', ({ persisted }) => persisted && reset())
