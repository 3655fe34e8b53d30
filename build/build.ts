// Writes dist/app and dist/site from the sources. `tsx build/build.ts [app] [site]`: one tree only.
import { execFile } from 'node:child_process'
import { cpSync, existsSync, rmSync } from 'node:fs'
import { globSync } from 'tinyglobby'
import { build } from 'vite'
import { servedSheets } from '#web/served.ts'
import { moduleEntries, type PageEntry, pageEntries } from './entries.ts'
import { writePages } from './html.ts'
import { buildIcons } from './icons.ts'
import { writeLookCss } from './look-css.ts'
import { mistakesIn } from './mistakes.ts'
import { OUT } from './out.ts'
import { buildScripts } from './scripts.ts'
import { buildSounds } from './sounds.ts'
import { buildThree } from './three.ts'
import { trimVue } from './vue.ts'

const FACES = '@vladmandic/face-api'

/** Files that both trees carry as they are: `generated/public` becomes the top of each tree. */
const READY: [from: string, to: string][] = [
  [
    '@fontsource-variable/plus-jakarta-sans/files/plus-jakarta-sans-latin-wght-normal.woff2',
    'fonts/plus-jakarta-sans.woff2',
  ],
  [
    '@fontsource-variable/plus-jakarta-sans/files/plus-jakarta-sans-latin-ext-wght-normal.woff2',
    'fonts/plus-jakarta-sans-ext.woff2',
  ],
  [
    '@fontsource-variable/plus-jakarta-sans/files/plus-jakarta-sans-vietnamese-wght-normal.woff2',
    'fonts/plus-jakarta-sans-vietnamese.woff2',
  ],
  ['vue/dist/vue.runtime.global.prod.js', 'js/shared/vendor/vue.js'],
  ['socket.io-client/dist/socket.io.min.js', 'js/shared/vendor/socket.io.js'],
  ['leaflet/dist/leaflet.js', 'js/shared/vendor/leaflet.js'],
  // Mirror Match reads faces with these, from one release.
  [`${FACES}/dist/face-api.js`, 'js/shared/vendor/face-api.js'],
  ...['tiny_face_detector', 'face_expression', 'face_landmark_68'].flatMap(name =>
    [`${name}_model.bin`, `${name}_model-weights_manifest.json`].map((file): [string, string] => [
      `${FACES}/model/${file}`,
      `js/shared/vendor/face-models/${file}`,
    ]),
  ),
]

/** What both trees need before anything else can be built. */
export async function prepare() {
  writeLookCss()
  buildSounds()
  await Promise.all([buildIcons(), buildThree()])
  for (const [from, to] of READY) cpSync(`node_modules/${from}`, `generated/public/${to}`)
  if (existsSync('web/public')) cpSync('web/public', 'generated/public', { recursive: true })
}

const run = (command: string, args: string[]) =>
  new Promise<void>((resolve, reject) => {
    execFile(command, args, (error, _, told) =>
      error ? reject(new Error(told || error.message)) : resolve(),
    )
  })

export const siteCssArgs = ['-i', 'web/frame/site.css', '-o', `${OUT}/site/css/site.css`]

const site = `${OUT}/site`

/** What is wrong in the declarations of the site's pages and shared modules. */
export const siteMistakes = (pages: PageEntry[]) =>
  mistakesIn(pages, [
    ...READY.map(([, to]) => to),
    ...globSync('**/*', { cwd: 'web/public' }),
    'css/site.css',
    'css/theme-variables.css',
  ])

/** What needs no compiling: plain sheets, and the pages' HTML with their pictures. */
export function writePlain(pages: PageEntry[]) {
  for (const [address, file] of Object.entries(servedSheets)) cpSync(file, `${site}/${address}.css`)
  writePages(pages, site)
}

export const buildPageScripts = (pages: PageEntry[], watch: boolean) =>
  buildScripts(
    pages.filter(page => existsSync(page.file)),
    site,
    watch,
  )

export async function buildSite(pages: PageEntry[], watch = false): Promise<string[]> {
  rmSync(site, { recursive: true, force: true })
  cpSync('generated/public', site, { recursive: true })
  const [ofModules, ofPages] = await Promise.all([
    buildScripts(moduleEntries(), site, watch),
    buildPageScripts(pages, watch),
    run('node_modules/.bin/tailwindcss', [...siteCssArgs, '--minify']),
  ])
  // A page that changes may need more of it.
  if (!watch) await trimVue(site)
  writePlain(pages)
  return [...ofModules, ...ofPages]
}

/** The parts of the site's tree that the phone carries with it. */
const SHARED_WITH_APP =
  /^(js\/(shared|call-sounds|games-|oauth-callback)|auth$|auth\/oauth-callback|css|games(?!\/(index|findme))|sounds|fonts|assets|favicon)/

async function buildApp() {
  await build({ configFile: 'app/vite.config.ts', logLevel: 'warn' })
}

function shareWithApp() {
  cpSync(site, `${OUT}/app`, {
    recursive: true,
    filter: from => {
      const path = from.slice(site.length + 1)
      return !path || path === 'js' || (SHARED_WITH_APP.test(path) && !path.endsWith('.map'))
    },
  })
}

/** Builds both trees as far as they can be built; returns what went wrong. */
async function buildAll(): Promise<string[]> {
  const pages = await pageEntries()
  const mistakes = siteMistakes(pages)
  if (mistakes.length) return mistakes
  await prepare()
  const [siteFaults, appFaults] = await Promise.all([
    buildSite(pages),
    buildApp().then(
      () => [],
      error => [String(error)],
    ),
  ])
  shareWithApp()
  return [...siteFaults, ...appFaults]
}

if (process.argv[1]?.endsWith('build/build.ts')) {
  const started = Date.now()
  const faults = await buildAll()
  for (const fault of faults) console.error(fault)
  if (faults.length) process.exit(1)
  console.log(`Built ${OUT}/app and ${OUT}/site in ${((Date.now() - started) / 1000).toFixed(1)} s`)
}
