/** The largest phone: up to here a pixel of the hunt is one of the page. */
const PHONE = 430 * 932

/**
 * How much larger everything is drawn on a larger window. The sky has about the same room for birds everywhere, so that
 * somebody at a desk has no easier hunt than the opponent with a phone.
 */
export const factorFor = (width: number, height: number) => Math.max(1, Math.sqrt((width * height) / PHONE))
