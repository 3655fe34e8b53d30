import { spawn } from 'node:child_process'
import { createServer } from 'vite'
import { buildSite, prepare, siteCssArgs } from './build.ts'

await prepare()
for (const fault of await buildSite(true)) console.error(fault)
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
