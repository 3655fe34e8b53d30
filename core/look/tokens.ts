// The one source of colours, type, space and motion. The build writes the style sheets from it;
// canvases and scripts import it.

/** Theme colours: every name exists in both themes, so a style written once is right in both. */
export const themes = {
  light: {
    page: '#F3F1ED',
    surface: '#FFFFFF',
    'surface-2': '#FFFFFF',
    well: '#E9E5DE',
    line: 'rgb(30 27 75 / 0.1)',
    edge: '#8785A2',
    ink: '#1E1B4B',
    'ink-2': '#5B5876',
    'ink-3': '#656281',
    shape: '#EC1380',
    button: '#D9116A',
    'button-press': '#B30F63',
    bubble: '#B30F63',
    pink: '#B30F63',
    'pink-tint': '#FBE3EE',
    call: '#1E1B4B',
    'call-press': '#14112F',
    good: '#047857',
    'good-tint': '#DDF3E9',
    warn: '#92400E',
    'warn-tint': '#FDF0CC',
    bad: '#B91C1C',
    'bad-tint': '#FDE9E7',
    'bad-press': '#F3CFCC',
    seal: '#14112F',
    press: '#E3E2E4',
    ring: '#1E1B4B',
  },
  dark: {
    page: '#1A0B14',
    surface: '#281820',
    'surface-2': '#35232C',
    well: 'rgb(255 255 255 / 0.07)',
    line: 'rgb(255 255 255 / 0.1)',
    edge: '#8B7A86',
    ink: '#FAF8FC',
    'ink-2': '#CBBFC9',
    'ink-3': '#AD9DAA',
    shape: '#EC1380',
    button: '#D9116A',
    'button-press': '#B30F63',
    bubble: '#B30F63',
    pink: '#FF8CC3',
    'pink-tint': '#4A1A35',
    call: '#453039',
    'call-press': '#553C47',
    good: '#6EE7B7',
    'good-tint': '#143A2D',
    warn: '#FCD34D',
    'warn-tint': '#3F2C10',
    bad: '#FCA5A5',
    'bad-tint': '#45171C',
    'bad-press': '#561E24',
    seal: '#12070D',
    press: '#35232C',
    ring: '#FFFFFF',
  },
} as const

/** Colours with one value everywhere: the utility classes of the site's pages are named after them. */
export const palette = {
  primary: '#ec1380',
  'primary-hover': '#d9116a',
  'primary-accessible': '#b30f63',
  secondary: '#d9116a',
  'background-light': '#F3F1ED',
  'background-dark': '#1a0b14',
  'indigo-ink': '#1E1B4B',
  'text-indigo-ink': '#1E1B4B',
  'surface-dark': '#1a0b14',
  'surface-border': '#2d1f3a',
  'card-dark': 'rgba(255, 255, 255, 0.05)',
  'border-dark': 'rgba(255, 255, 255, 0.1)',
  'navy-deep': '#0a0c10',
  charcoal: '#1c1f26',
  'ghost-white': '#EAE7E1',
  success: '#10b981',
  error: '#ef4444',
  warning: '#f59e0b',
  info: '#2563eb',
} as const

/** Ring, dot and label colours of the trust tiers. They stand on the seal only, never as text on white. */
export const tierColours = {
  trusted: '#22C55E',
  established: '#3B82F6',
  building: '#F59E0B',
  new: '#9CA3AF',
  at_risk: '#EF4444',
} as const

export const fontFamily =
  '"Plus Jakarta Sans Variable", "Plus Jakarta Sans", "Lumora Arial", "Lumora Roboto", "Lumora Emoji", ui-sans-serif, system-ui, sans-serif'

/** Type scale in rem: size, line height, weight, tracking in em. */
export const type = {
  display: [2, 1.14, 800, -0.03],
  title: [1.5, 1.2, 800, -0.03],
  headline: [1.2, 1.25, 700, -0.015],
  body: [1, 1.45, 500, 0],
  small: [0.88, 1.4, 500, 0],
  caption: [0.78, 1.35, 600, 0],
  micro: [0.69, 1.2, 600, 0],
} as const

export const radii = {
  DEFAULT: '0.5rem',
  lg: '1rem',
  xl: '1.25rem',
  '2xl': '1.5rem',
  '3xl': '2rem',
  full: '9999px',
} as const

/** Elevation. Dark surfaces are told apart by a lighter ground and a hairline instead. */
export const shadows = {
  light: {
    card: '0 6px 20px -8px rgb(30 27 75 / 0.14)',
    sheet: '0 -12px 48px -12px rgb(30 27 75 / 0.3)',
    /** The pink button alone casts its own colour. */
    pink: '0 10px 20px -8px rgb(217 17 106 / 0.45)',
  },
  dark: {
    card: '0 0 0 1px rgb(255 255 255 / 0.1)',
    sheet: '0 0 0 1px rgb(255 255 255 / 0.1)',
    pink: '0 0 #0000',
  },
} as const

export const easings = {
  'spring-bounce': 'cubic-bezier(0.34, 1.56, 0.64, 1)',
  'spring-smooth': 'cubic-bezier(0.22, 1, 0.36, 1)',
  'spring-snappy': 'cubic-bezier(0.16, 1, 0.3, 1)',
} as const
