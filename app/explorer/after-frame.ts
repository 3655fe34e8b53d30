/** After the next frame, so that what `act` costs doesn't hold it up. */
export const afterFrame = (act: () => void) => requestAnimationFrame(() => setTimeout(act))
