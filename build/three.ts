import { readFileSync } from 'node:fs'
import { globSync } from 'tinyglobby'
import { build, type Rolldown } from 'vite'
import { replaceFile } from './files.ts'

const NAMES = /^import \{([^}]+)\} from 'three'/gm

/** What the pages' scripts take from the 3D library; types leave nothing to serve. */
const namesIn = (text: string) =>
  [...text.matchAll(NAMES)]
    .flatMap(([, names]) => names!.split(','))
    .map(name => name.trim())
    .filter(name => name && !name.startsWith('type '))

/** The 3D library comes as modules only: this makes a classic script with a global of what is used of it. */
export async function buildThree() {
  const files = globSync('web/**/*.ts', { ignore: '**/*.test.ts' })
  const names = [...new Set(files.flatMap(file => namesIn(readFileSync(file, 'utf8'))))].sort()
  const source = `export { ${names} } from 'three'`
  const built = await build({
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    plugins: [
      {
        name: 'used',
        resolveId: id => (id === 'used' ? id : null),
        load: id => (id === 'used' ? source : null),
      },
    ],
    build: {
      write: false,
      target: 'es2022',
      rolldownOptions: {
        input: 'used',
        preserveEntrySignatures: 'strict',
        output: { format: 'iife', name: 'THREE' },
      },
    },
  })
  const [script] = (built as Rolldown.RolldownOutput).output
  replaceFile('generated/public/js/shared/vendor/three.js', script.code)
}
