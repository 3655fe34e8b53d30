import { readFileSync } from 'node:fs'
import { globSync } from 'tinyglobby'
import { replaceFile } from './files.ts'
import { libraryScript } from './library.ts'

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
  const names = new Set(files.flatMap(file => namesIn(readFileSync(file, 'utf8'))))
  replaceFile('generated/public/js/shared/vendor/three.js', await libraryScript('three', names, 'THREE'))
}
