// npm test: installs what the tests need, then checks, builds and runs the browser tests.
import { spawnSync } from 'node:child_process'
import { installChromium, installPackages } from './install.mjs'

const run = (command, ...args) => {
  const { status } = spawnSync(process.execPath, [command, ...args], { stdio: 'inherit' })
  if (status !== 0) process.exit(status ?? 1)
}

installPackages()
installChromium()
run('node_modules/tsx/dist/cli.mjs', 'build/check.ts')
run('node_modules/tsx/dist/cli.mjs', 'build/build.ts')
run('node_modules/@playwright/test/cli.js', 'test', ...process.argv.slice(2))
