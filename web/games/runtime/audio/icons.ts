/**
 * Wraps path data in SVG markup that takes on the text colour around it and is hidden from screen
 * readers.
 */
const glyph = (path: string) =>
  `<svg viewBox="0 0 24 24" width="24" height="24" aria-hidden="true" focusable="false"><path fill="currentColor" d="${path}"/></svg>`

export const icons = {
  soundOn: glyph(
    'M4 9v6h4l5 4.5v-15L8 9zM15.5 8.2v7.6a4.3 4.3 0 0 0 0-7.6zM15.5 3.6v2.1a6.6 6.6 0 0 1 0 12.6v2.1a8.7 8.7 0 0 0 0-16.8z',
  ),
  soundOff: glyph('M4 9v6h4l5 4.5v-6.1L8.3 8.7 8 9zM13 4.5v5.9L9.9 7.3zM3.1 2.3 1.9 3.5 20 21.6l1.2-1.2z'),
}
