/** Keys of local storage for calls. */
export const callKeys = {
  /** Where the small tile of a running call was last dropped, as `{x, y}` in pixels. App and site share it. */
  tilePlace: 'pip:position',
} as const
