// npx tsx build/landscapes.ts: paints the four landscapes of Poke Em into web/public/games/poke/img/. Needed again
// only when `build/landscapes/` changes.
import { mkdirSync, writeFileSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { buildSync } from 'esbuild'
import { chromiumPath } from './install.mjs'

const OUT = 'web/public/games/poke/img'

/**
 * Bundled in memory as one plain script. Its exports hang on the global `Landscapes`, which the
 * text given to evaluate() calls.
 */
const script = buildSync({
  entryPoints: ['build/landscapes/scenes.ts'],
  bundle: true,
  format: 'iife',
  globalName: 'Landscapes',
  write: false,
}).outputFiles[0]!.text

mkdirSync(OUT, { recursive: true })
const browser = await chromium.launch({ executablePath: chromiumPath() })
try {
  const page = await browser.newPage()
  await page.addScriptTag({ content: script })
  const drawn = await page.evaluate('Landscapes.drawLandscapes()')
  // Pictures leave the page as text, each a name with a data URL; what follows the comma is the
  // file in base64.
  for (const [name, address] of drawn as [string, string][])
    writeFileSync(`${OUT}/${name}.jpg`, Buffer.from(address.split(',')[1]!, 'base64'))
} finally {
  await browser.close()
}
