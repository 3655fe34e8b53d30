// Runs on a machine that has nothing but Node and git: no imports from outside Node here.
import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'

const MARK = 'node_modules/.installed-for'

/** Installs the packages of the lock file, when that hasn't happened yet. */
export function installPackages() {
  const lock = readFileSync('package-lock.json', 'utf8')
  if (existsSync(MARK) && readFileSync(MARK, 'utf8') === lock) return
  console.log('Installing packages…')
  execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  writeFileSync(MARK, lock)
}

const found = name => spawnSync('which', [name], { encoding: 'utf8' }).stdout?.trim()

/** Where Chromium is. `CHROMIUM` names one that isn't on the PATH. */
export const chromiumPath = () =>
  process.env.CHROMIUM || ['chromium', 'chromium-browser', 'google-chrome'].map(found).find(Boolean) || ''

/** Browser tests need Chromium; takes it from the system's packages where none is found. */
export function installChromium() {
  if (chromiumPath()) return
  console.log('Installing Chromium…')
  const asRoot = process.getuid?.() === 0 ? [] : ['sudo', '-n']
  const apt = (...args) => {
    const [command, ...rest] = [...asRoot, 'apt-get', '-y', '-q', ...args]
    return spawnSync(command, rest, {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
  }
  apt('update')
  apt('install', 'chromium')
  if (!chromiumPath()) throw new Error('No Chromium found. Install one, or name it in the variable CHROMIUM.')
}
