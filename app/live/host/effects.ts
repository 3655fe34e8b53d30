/** What a camera effect does to the host's own picture, as a CSS filter. */
export const effects = {
  normal: '',
  warm: 'sepia(0.3) saturate(1.4) hue-rotate(-10deg)',
  cool: 'saturate(0.8) hue-rotate(20deg) brightness(1.05)',
  vivid: 'saturate(1.8) contrast(1.1)',
  vintage: 'sepia(0.5) contrast(0.9) brightness(0.95)',
  dramatic: 'contrast(1.3) grayscale(0.2)',
}
export type Effect = keyof typeof effects
