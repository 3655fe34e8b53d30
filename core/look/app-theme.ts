import { palette } from './tokens.ts'

const colors = {
  primary: palette.primary,
  secondary: palette.secondary,
  'background-light': palette['background-light'],
  'background-dark': palette['background-dark'],
  'text-indigo-ink': palette['text-indigo-ink'],
  'text-primary-dark': '#faf8fc',
  'ghost-white': palette['ghost-white'],
}

/** The brand's tokens for scripts, and once more in the shape that a utility-class framework takes as its theme. */
export const appTheme = {
  colors,
  utilityCssTheme: {
    colors: { ...colors },
    fontFamily: { display: ['Plus Jakarta Sans', 'sans-serif'] },
    borderRadius: { DEFAULT: '0.5rem', lg: '1rem', xl: '1.5rem', full: '9999px' },
    transitionDuration: { theme: '600ms' },
  },
}
