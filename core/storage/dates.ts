export const dateKeys = {
  /** The beginning of a key: calls for help that aren't through yet, as JSON. The date's id follows. */
  openHelp: 'lu:open-help:',
} as const
