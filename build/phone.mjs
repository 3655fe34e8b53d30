// npm run phone: puts the app into the iOS and Android projects, on a machine that has only Node and git, too.
import { spawnSync } from 'node:child_process'
import { installPackages } from './install.mjs'

installPackages()
const { status } = spawnSync(process.execPath, ['--import', 'tsx', 'build/phone.ts'], { stdio: 'inherit' })
process.exit(status ?? 1)
