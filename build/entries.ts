import { basename, dirname } from 'node:path'
import { pathToFileURL } from 'node:url'
import { globSync } from 'tinyglobby'
import type { Page } from '#web/page.ts'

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
      const { default: page } = (await import(pathToFileURL(file).href)) as { default: Page }
      const folder = dirname(file)
      const kind = file.split('/')[1] as PageEntry['kind']
      const name = page.script ?? prefix[kind] + basename(folder)
      return { file: `${folder}/main.ts`, js: `js/${name}`, css: `css/${name}`, folder, page, kind }
    }),
  )
}

/** Every shared module: a file right in one of these folders is a script with an address of its own. */
export function moduleEntries(): Entry[] {
  const places: [pattern: string, address: string][] = [
    ['web/shared/utils/*.ts', 'js/shared/utils/'],
    ['web/shared/components/*.ts', 'js/shared/components/'],
    ['web/shared/*.ts', 'js/shared/'],
    ['web/scripts/*.ts', 'js/'],
  ]
  return places.flatMap(([pattern, address]) =>
    globSync(pattern, { ignore: ['**/*.test.ts', '**/*.d.ts'] })
      .sort()
      .map(file => {
        const name = basename(file, '.ts')
        return { file, js: address + name, css: `css/${name}` }
      }),
  )
}
