// Writes dist/app and dist/site from the sources. `tsx build/build.ts [app] [site]`: one tree only.
import { execFile } from 'node:child_process'
import { cpSync, existsSync, rmSync } from 'node:fs'
import { build } from 'vite'
import { servedSheets } from '#web/served.ts'
import { moduleEntries, pageEntries } from './entries.ts'
import { writePages } from './html.ts'
import { buildIcons } from './icons.ts'
import { writeLookCss } from './look-css.ts'
import { OUT } from './out.ts'
import { buildScripts } from './scripts.ts'
import { buildSounds } from './sounds.ts'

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
  ['vue/dist/vue.runtime.global.prod.js', 'js/shared/vendor/vue.js'],
  ['socket.io-client/dist/socket.io.min.js', 'js/shared/vendor/socket.io.js'],
]

/** What both trees need before anything else can be built. */
export async function prepare() {
  writeLookCss()
  buildSounds()
  await buildIcons()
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

export async function buildSite(watch = false): Promise<string[]> {
  const outDir = `${OUT}/site`
  rmSync(outDir, { recursive: true, force: true })
  cpSync('generated/public', outDir, { recursive: true })
  const pages = await pageEntries()
  const [faults] = await Promise.all([
    buildScripts([...moduleEntries(), ...pages.filter(page => existsSync(page.file))], outDir, watch),
    run('node_modules/.bin/tailwindcss', [...siteCssArgs, '--minify']),
  ])
  for (const [address, file] of Object.entries(servedSheets)) cpSync(file, `${outDir}/${address}.css`)
  writePages(pages, outDir)
  return faults
}

/** The parts of the site's tree that the phone carries with it. */
const SHARED_WITH_APP =
  /^(js\/(shared|call-sounds|games-|oauth-callback)|auth$|auth\/oauth-callback|css|games|sounds|fonts|assets|favicon)/

async function buildApp() {
  await build({ configFile: 'app/vite.config.ts', logLevel: 'warn' })
}

function shareWithApp() {
  const site = `${OUT}/site`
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
  await prepare()
  const [siteFaults, appFaults] = await Promise.all([
    buildSite(),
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
