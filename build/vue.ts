import { writeFileSync } from 'node:fs'
import type { Plugin } from 'vite'
import { libraryScript } from './library.ts'

const NAMES = /\bimport\s*\{([^}]+)\}\s*from\s*["']vue["']/g
const used = new Set<string>()

/** Notes what the site's scripts take from the framework, their compiled templates included. */
export const notesVue: Plugin = {
  name: 'notes-vue',
  enforce: 'post',
  transform(code) {
    for (const [, names] of code.matchAll(NAMES))
      for (const name of names!.split(',')) if (name.trim()) used.add(name.trim().split(/\s/)[0]!)
  },
}

/** Every page of the site loads the framework first: once the scripts are built, this leaves out what none of them uses. */
export async function trimVue(site: string) {
  writeFileSync(`${site}/js/shared/vendor/vue.js`, await libraryScript('vue', used, 'Vue'))
}
