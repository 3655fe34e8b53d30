const glyph = (path: string) =>
  `<svg viewBox="0 0 24 24" width="24" height="24" aria-hidden="true" focusable="false"><path fill="currentColor" d="${path}"/></svg>`

const speaker = 'M4 9v6h4l5 4.5v-15L8 9z'

export const icons = {
  soundOn: glyph(
    `${speaker}M15.5 8.2v7.6a4.3 4.3 0 0 0 0-7.6zM15.5 3.6v2.1a6.6 6.6 0 0 1 0 12.6v2.1a8.7 8.7 0 0 0 0-16.8z`,
  ),
  // Drawn the other way round, the stroke is a gap where it crosses the speaker.
  soundOff: glyph(`${speaker}M3.4 2.2 21.8 20.6l-1.6 1.6L1.8 3.8z`),
}
