import { spawn } from 'node:child_process'
import { existsSync, mkdirSync, watch } from 'node:fs'
import { createServer } from 'vite'
import { buildPageScripts, buildSite, prepare, siteCssArgs, siteMistakes, writePlain } from './build.ts'
import { type PageEntry, pageEntries } from './entries.ts'
import { OUT } from './out.ts'

await prepare()
const pages = await pageEntries()
const scriptsOf = (pages: PageEntry[]) => pages.map(({ file }) => file).filter(file => existsSync(file))
let followed = scriptsOf(pages)
for (const fault of [...siteMistakes(pages), ...(await buildSite(pages, true))]) console.error(fault)

/** Vite follows scripts. This follows the rest of the pages: declarations, markup, pictures and plain sheets. */
async function follow() {
  const pages = await pageEntries()
  for (const mistake of siteMistakes(pages)) console.error(mistake)
  const fresh = pages.filter(({ file }) => !followed.includes(file))
  followed = scriptsOf(pages)
  for (const fault of await buildPageScripts(fresh, true)) console.error(fault)
  writePlain(pages)
}
let soon: NodeJS.Timeout | undefined
watch('web', { recursive: true }, (_, file) => {
  if (/^(served|module-sets)\.ts$/.test(file ?? ''))
    console.log(`web/${file} is read at the start: start npm run dev again.`)
  if (!/(page\.ts|\.html|\.css|\.svg|\.webp|main\.ts)$/.test(file ?? '')) return
  clearTimeout(soon)
  // Half-written files come right with the next save.
  soon = setTimeout(() => follow().catch(error => console.error(String(error))), 200)
})

// Empty, since Vite serves the app: without it, the backend's server asks whether the folder is the right one.
mkdirSync(`${OUT}/app`, { recursive: true })
const children = [
  spawn('node_modules/.bin/tailwindcss', [...siteCssArgs, '--watch=always'], { stdio: 'ignore' }),
  spawn(process.execPath, ['--import', 'tsx', '--watch', 'backend/main.ts', '--fixed', '--no-app'], {
    stdio: 'inherit',
  }),
]
// What the app loads by address comes from the site's tree; its own sources may lie in folders of the same names.
const site = { target: 'http://127.0.0.1:8080', changeOrigin: true }
// The build above has set it for itself; left so, a change would reload the whole page.
process.env.NODE_ENV = 'development'
const app = await createServer({
  configFile: 'app/vite.config.ts',
  server: { proxy: { '^/(js|css|games|sounds|photos|auth)/(?!.*\\.(ts|vue)(\\?|$))': site } },
})
await app.listen()
console.log('The app reloads as you save.')
process.on('SIGINT', async () => {
  for (const child of children) child.kill()
  await app.close()
  process.exit()
})
