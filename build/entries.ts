import { statSync } from 'node:fs'
import { basename, dirname } from 'node:path'
import { pathToFileURL } from 'node:url'
import { globSync } from 'tinyglobby'
import type { Page } from '#web/page.ts'
import { servedScripts, servedSheets } from '#web/served.ts'

export interface Entry {
  /** Source file from the top folder. */
  file: string
  /** Addresses without ending: `js/explorer`, `css/explorer`. */
  js: string
  css: string
}

export interface PageEntry extends Entry {
  folder: string
  page: Page
  kind: 'pages' | 'games' | 'console' | 'examples'
}

const prefix = { pages: '', games: 'games-', console: 'admin-', examples: 'local-' }

/** Every page folder with its declaration. */
export async function pageEntries(): Promise<PageEntry[]> {
  const files = globSync('web/{pages,games,console,examples}/**/page.ts').sort()
  return Promise.all(
    files.map(async file => {
      // By its version: a running build follows what changes.
      const version = statSync(file).mtimeMs
      const { default: page } = (await import(`${pathToFileURL(file).href}?${version}`)) as { default: Page }
      const folder = dirname(file)
      const kind = file.split('/')[1] as PageEntry['kind']
      const name = page.script ?? prefix[kind] + basename(folder)
      return { file: `${folder}/main.ts`, js: `js/${name}`, css: `css/${name}`, folder, page, kind }
    }),
  )
}

/** Every script that pages share. */
export const moduleEntries = (): Entry[] =>
  Object.entries(servedScripts).map(([js, file]) => ({ file, js, css: `css/${basename(js)}` }))

/** Whether a page has to link a plain sheet beside this script. */
export const hasSheet = ({ css }: Entry) => css in servedSheets
