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

/** Chromium without a window of its own: half the work for the machine. */
const SHELL = 'chromium-headless-shell'

/** Where Chromium is. `CHROMIUM` names one that isn't on the PATH. */
export const chromiumPath = () =>
  process.env.CHROMIUM ||
  [SHELL, 'chromium', 'chromium-browser', 'google-chrome'].map(found).find(Boolean) ||
  ''

/** Without such a font, every emoji in a picture is a bar. */
const hasEmoji = () => /emoji/i.test(spawnSync('fc-list', { encoding: 'utf8' }).stdout ?? '')

/** Browser tests and pictures need Chromium; takes from the system's packages what is missing. */
export function installChromium() {
  const missing = [
    // The whole one keeps pages that were left, which a test wants.
    ...(process.env.CHROMIUM || process.platform !== 'linux'
      ? []
      : [SHELL, 'chromium'].filter(name => !found(name))),
    ...(process.platform !== 'linux' || hasEmoji() ? [] : ['fonts-noto-color-emoji']),
  ]
  if (!missing.length) return
  console.log(`Installing ${missing.join(' and ')}…`)
  const asRoot = process.getuid?.() === 0 ? [] : ['sudo', '-n']
  const apt = (...args) => {
    const [command, ...rest] = [...asRoot, 'apt-get', '-y', '-q', ...args]
    return spawnSync(command, rest, {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
  }
  apt('update')
  for (const name of missing) apt('install', name)
  if (!chromiumPath()) throw new Error('No Chromium found. Install one, or name it in the variable CHROMIUM.')
}
