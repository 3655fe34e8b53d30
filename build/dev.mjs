// npm run dev: the same addresses as npm start, the app with hot reload, the site's files rebuilt on change.
import { spawn } from 'node:child_process'
import { installPackages } from './install.mjs'

installPackages()
const child = spawn(process.execPath, ['--import', 'tsx', 'build/dev.ts'], { stdio: 'inherit' })
child.on('exit', code => process.exit(code ?? 0))
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => child.kill('SIGINT'))
