// npm start: installs, builds and serves everything.
import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { installPackages } from './install.mjs'

const tsx = (...args) =>
  spawnSync(process.execPath, ['--import', 'tsx', ...args], { stdio: 'inherit' }).status ?? 1

installPackages()
if (!upToDate() && tsx('build/build.ts')) process.exit(1)
process.exit(tsx('backend/main.ts', '--fixed'))

/** Whether nothing that the build reads is newer than what it wrote. */
function upToDate() {
  const built = 'dist/app/index.html'
  if (!existsSync(built)) return false
  const newer = spawnSync(
    'find',
    ['app', 'web', 'core', 'build', 'package-lock.json', '-newer', built, '-type', 'f'],
    { encoding: 'utf8' },
  )
  return newer.status === 0 && !newer.stdout.trim() && statSync(built).size > 0
}
