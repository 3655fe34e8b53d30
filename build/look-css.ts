/*
 * Turns the design tokens into two style sheets and writes them under generated/. Groups of tokens
 * become name and value pairs, then declarations, and are set into the text of a sheet. Colours
 * and shadows take two steps: `--lu-` variables hold the values and differ under `.dark`, while
 * the theme's names only point to them, so a change of theme needs no other classes.
 */
import { stacking } from '#core/look/stacking.ts'
import { easings, fontFamily, palette, radii, shadows, themes, tierColours, type } from '#core/look/tokens.ts'
import { tierVariable, trustTiers } from '#core/trust/tiers.ts'
import { replaceFile } from './files.ts'

const lines = (entries: [string, string][]) =>
  entries.map(([name, value]) => `  ${name}: ${value};`).join('\n')
const vars = (prefix: string, values: Record<string, string>) =>
  lines(Object.entries(values).map(([name, value]) => [`--${prefix}${name}`, value]))

/** The style sheet that both the app and the site import: theme variables and utility classes. */
export function lookCss(): string {
  // The names come from the light theme alone. One that the dark theme lacks would keep its light
  // value there, inherited from the root.
  const themeColours = Object.keys(themes.light).map(
    name => [`--color-${name}`, `var(--lu-${name})`] as [string, string],
  )
  // The four values are told apart by position: [1, 1.5, 600, 0] means 1rem, line height 1.5,
  // weight 600 and no tracking.
  const typeClasses = Object.entries(type).map(
    ([name, [size, line, weight, tracking]]) =>
      `@utility type-${name} {\n  font-size: ${size}rem;\n  line-height: ${line};\n  font-weight: ${weight};\n  letter-spacing: ${tracking}em;\n}`,
  )
  // A stacking band such as TOP_BAR becomes `--z-top-bar`. The default radius is written as plain
  // `--radius`, so the filter keeps it out of the `radius-` group, along with `full`.
  return `/* Made by the build from core/look/tokens.ts and stacking.ts. */
@custom-variant dark (&:where(.dark, .dark *));

:root {
${vars('lu-', themes.light)}
${vars('lu-shadow-', shadows.light)}
${lines(Object.entries(stacking).map(([band, order]) => [`--z-${band.toLowerCase().replaceAll('_', '-')}`, `${order}`]))}
  color-scheme: light;
}
/* Also on an element below the root: a scene that is dark in both themes, such as a game. */
.dark {
${vars('lu-', themes.dark)}
${vars('lu-shadow-', shadows.dark)}
  color-scheme: dark;
}

@theme inline {
${lines(themeColours)}
${lines(Object.keys(shadows.light).map(name => [`--shadow-${name}`, `var(--lu-shadow-${name})`]))}
}

@theme static {
${vars('color-', palette)}
${vars('color-tier-', tierColours)}
  --font-display: ${fontFamily};
  --font-body: ${fontFamily};
  --radius: ${radii.DEFAULT};
${vars(
  'radius-',
  Object.fromEntries(Object.entries(radii).filter(([name]) => name !== 'DEFAULT' && name !== 'full')),
)}
${vars('ease-', easings)}
  --animate-float-slow: float 6s ease-in-out infinite;
  --animate-float-medium: float 4s ease-in-out infinite;
  @keyframes float {
    0%, 100% { transform: translateY(0px); }
    50% { transform: translateY(-20px); }
  }
}

@utility bg-mesh-gradient {
  background-image:
    radial-gradient(at 0% 0%, rgba(236, 19, 128, 0.15) 0px, transparent 50%),
    radial-gradient(at 100% 100%, rgba(217, 17, 106, 0.15) 0px, transparent 50%);
}
${typeClasses.join('\n')}
`
}

/** Variables that the site's scripts read; its pages draw "building" yellower than the app does. */
function themeVariables(): string {
  // The later key wins, so only the colour of `building` is replaced and the other tiers keep
  // theirs.
  const values = Object.entries({ ...trustTiers, building: { colour: '#eab308' } }).map(
    ([tier, { colour }]) => [tierVariable(tier), colour.toLowerCase()] as [string, string],
  )
  return `:root {\n${lines(values)}\n}\n`
}

export function writeLookCss() {
  replaceFile('generated/look.css', lookCss())
  replaceFile('generated/public/css/theme-variables.css', themeVariables())
}
