// npm start: installs, builds and serves everything.
import { spawn, spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { installPackages } from './install.mjs'

const tsx = (start, ...args) => start(process.execPath, ['--import', 'tsx', ...args], { stdio: 'inherit' })

installPackages()
if (!upToDate() && tsx(spawnSync, 'build/build.ts').status !== 0) process.exit(1)
const backend = tsx(spawn, 'backend/main.ts', '--fixed')
backend.on('exit', code => process.exit(code ?? 1))
// Whoever ends this ends the backend, or its ports would stay taken.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => backend.kill(signal))

/** Whether nothing that the build reads is newer than what it wrote. */
function upToDate() {
  const built = 'dist/app/index.html'
  if (!existsSync(built)) return false
  const newer = spawnSync(
    'find',
    ['app', 'web', 'ui', 'core', 'build', 'package-lock.json', '-newer', built, '-type', 'f'],
    { encoding: 'utf8' },
  )
  return newer.status === 0 && !newer.stdout.trim() && statSync(built).size > 0
}
