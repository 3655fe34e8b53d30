// Writes dist/app and dist/site from the sources. `tsx build/build.ts [app] [site]`: one tree only.
import { execFile } from 'node:child_process'
import { cpSync, existsSync, rmSync } from 'node:fs'
import { build } from 'vite'
import { moduleEntries, pageEntries } from './entries.ts'
import { writePages } from './html.ts'
import { buildIcons } from './icons.ts'
import { writeLookCss } from './look-css.ts'
import { buildScripts } from './scripts.ts'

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

export const siteCssArgs = ['-i', 'web/site.css', '-o', 'dist/site/css/site.css']

export async function buildSite(watch = false) {
  const outDir = 'dist/site'
  rmSync(outDir, { recursive: true, force: true })
  cpSync('generated/public', outDir, { recursive: true })
  const pages = await pageEntries()
  await Promise.all([
    buildScripts([...moduleEntries(), ...pages.filter(page => existsSync(page.file))], outDir, watch),
    run('node_modules/.bin/tailwindcss', [...siteCssArgs, '--minify']),
  ])
  for (const sheet of ['components', 'utils'].flatMap(name => `web/shared/${name}`))
    copySheets(sheet, `${outDir}/css`)
  writePages(pages, outDir)
  return pages
}

/** A plain sheet beside a shared module gets an address under /css/. */
function copySheets(from: string, to: string) {
  if (existsSync(from))
    cpSync(from, to, {
      recursive: true,
      filter: path => path === from || (path.endsWith('.css') && !path.endsWith('.module.css')),
    })
}

/** The parts of the site's tree that the phone carries with it. */
export const SHARED_WITH_APP = /^(js\/(shared|call-sounds|games-)|css|games|sounds|fonts|assets|favicon)/

async function buildApp() {
  await build({ configFile: 'app/vite.config.ts', logLevel: 'warn' })
}

function shareWithApp() {
  cpSync('dist/site', 'dist/app', {
    recursive: true,
    filter: from => {
      const path = from.slice('dist/site'.length + 1)
      return !path || path === 'js' || (SHARED_WITH_APP.test(path) && !path.endsWith('.map'))
    },
  })
}

export async function buildAll() {
  await prepare()
  await Promise.all([buildSite(), buildApp()])
  shareWithApp()
}

if (process.argv[1]?.endsWith('build/build.ts')) {
  const started = Date.now()
  await buildAll()
  console.log(`Built dist/app and dist/site in ${((Date.now() - started) / 1000).toFixed(1)} s`)
}
