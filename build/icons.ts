/*
 * Collects the icon names that the sources mention and cuts the icon font down to them.
 * buildIcons() compares a hash of the names with the one kept from the last cut and stops early if
 * nothing changed. Otherwise cut() looks up each name's glyph in the full font and makes the small
 * one.
 */
import { createHash } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import { convert } from 'fontverter'
import * as hb from 'harfbuzzjs'
import subsetFont from 'subset-font'
import { globSync } from 'tinyglobby'
import { replaceFile } from './files.ts'

const ICONS = 'generated/public/fonts/icons.woff2'
const FONT = 'node_modules/material-symbols/material-symbols-outlined.woff2'

/** Places where a text can only be an icon's name: a name that the font lacks is a mistake there. */
const CERTAIN = [
  /material-symbols-outlined[^>]*>\s*([a-z0-9_]+)\s*</g,
  /<AppIcon\b[^>]*?\sname="([a-z0-9_]+)"/g,
  /\bicon(?:=|:\s*)['"]([a-z0-9_]+)['"]/g,
]
/**
 * Takes in ordinary words that happen to be icon names too, which only makes the font larger.
 * Names under three characters are found by CERTAIN alone.
 */
const ANY_TEXT = /['"`>]([a-z][a-z0-9_]{2,})['"`<]/g

/** Cuts the icon font to the names that the sources mention. */
export async function buildIcons() {
  // The list is the text between the first pair of square brackets. JSON allows no comma at its
  // end, so that is removed.
  const known = new Set(
    JSON.parse(
      `[${readFileSync('node_modules/material-symbols/index.d.ts', 'utf8')
        .split('[')[1]!
        .split(']')[0]!
        .replace(/,\s*$/, '')}]`,
    ) as string[],
  )
  /** Each name with a file that uses it. */
  const used = new Map<string, string>()
  for (const file of globSync(['{app,web,ui}/**/*.{vue,ts,html}', 'core/**/*.ts'], {
    ignore: ['**/*.test.ts'],
  })) {
    const text = readFileSync(file, 'utf8')
    for (const [, name] of text.matchAll(ANY_TEXT)) if (known.has(name!)) used.set(name!, file)
    for (const pattern of CERTAIN) for (const [, name] of text.matchAll(pattern)) used.set(name!, file)
  }

  // Sorted, so that the order of the files doesn't change the mark. The mark covers names only:
  // after a change to FONT or to the axes in cut(), delete it to get a new font.
  const names = [...used.keys()].sort()
  const mark = createHash('sha256').update(names.join()).digest('hex').slice(0, 16)
  if (existsSync(ICONS) && readMark() === mark) return names.length
  replaceFile(ICONS, await cut(names, used))
  // Written last, so that a cut that throws is tried again on the next run.
  replaceFile('generated/icons.mark', mark)
  return names.length
}

const readMark = () =>
  existsSync('generated/icons.mark') ? readFileSync('generated/icons.mark', 'utf8') : ''

async function cut(names: string[], files: Map<string, string>) {
  const full = await convert(readFileSync(FONT), 'sfnt')
  // The copy gives HarfBuzz a buffer with the font's bytes alone; a Node Buffer can be a view into
  // a larger one.
  const face = new hb.Face(new hb.Blob(new Uint8Array(full).buffer))
  const font = new hb.Font(face)
  // From an icon's glyph back to its code point in the private use area.
  const codeOf = new Map<number, number>()
  for (const code of face.collectUnicodes())
    if (code >= 0xe000) {
      const glyph = font.nominalGlyph(code)
      if (glyph) codeOf.set(glyph, code)
    }
  const wrong: string[] = []
  const text = names
    .map(name => {
      const buffer = new hb.Buffer()
      buffer.addText(name)
      buffer.guessSegmentProperties()
      hb.shape(font, buffer)
      // The font draws an icon as a ligature, so a name that exists shapes into exactly one glyph.
      // After shaping, `codepoint` holds the glyph's index.
      const [glyph, more] = buffer.getGlyphInfos()
      const code = glyph && !more ? codeOf.get(glyph.codepoint) : undefined
      // The font also draws names of earlier years, which the package's own list leaves out.
      if (code === undefined) wrong.push(`${files.get(name)}: no icon is called "${name}"`)
      return name + String.fromCodePoint(code ?? 0)
    })
    .join('')
  if (wrong.length) throw new Error(wrong.join('\n'))
  const variationAxes = { wght: 400, GRAD: { min: -25, max: 0 }, opsz: 24, FILL: { min: 0, max: 1 } }
  // Following the layout rules would bring back every icon that can be spelled with the kept
  // letters. So that is off, and each icon is asked for by its code point.
  return subsetFont(full, text, { targetFormat: 'woff2', noLayoutClosure: true, variationAxes } as never)
}
