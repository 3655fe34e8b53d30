import { useWindowEvent } from '#ui/useWindowEvent.ts'

/** Calls back when this tab is tapped while it is open, so that its screen can go back to the top. */
export function useTabRetap(tab: string, callback: () => unknown) {
  useWindowEvent('tab:retap', ({ detail }) => {
    if (detail?.name === tab) callback()
  })
}
