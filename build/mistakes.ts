import { existsSync } from 'node:fs'
import { basename } from 'node:path'
import { globSync } from 'tinyglobby'
import { moduleSets } from '#web/module-sets.ts'
import { servedScripts, servedSheets } from '#web/served.ts'
import type { PageEntry } from './entries.ts'

/**
 * Names that lead nowhere, and files that would overwrite each other, one line each. `ready` are the addresses of
 * files that the site has besides its sources.
 */
export function mistakesIn(
  pages: PageEntry[],
  ready: string[],
  scripts = servedScripts,
  sheets = servedSheets,
): string[] {
  const mistakes: string[] = []
  const owners = new Map(ready.map(address => [address, 'a ready file']))
  const claim = (address: string, owner: string) => {
    const earlier = owners.get(address)
    if (earlier && earlier !== owner) mistakes.push(`${owner}: /${address} is taken by ${earlier}`)
    else owners.set(address, owner)
  }

  for (const file of [...Object.values(scripts), ...Object.values(sheets)])
    if (!existsSync(file)) mistakes.push(`web/served.ts: there is no file ${file}`)
  // A script and the plain sheet beside it belong together.
  const nameOf = (file: string) => file.replace(/\.\w+$/, '')
  for (const [address, file] of Object.entries(scripts)) {
    claim(`${address}.js`, nameOf(file))
    claim(`css/${basename(address)}.css`, nameOf(file))
  }
  for (const [address, file] of Object.entries(sheets)) claim(`${address}.css`, nameOf(file))

  const known = (module: string) => owners.has(`js/${module}.js`)
  for (const [set, modules] of Object.entries(moduleSets))
    for (const module of modules)
      if (!known(module)) mistakes.push(`web/module-sets.ts, ${set}: there is no module "${module}"`)
  for (const { page, folder, js, css } of pages) {
    for (const module of page.moreModules ?? [])
      if (!known(module)) mistakes.push(`${folder}: there is no module "${module}"`)
    for (const sheet of page.sheets ?? [])
      if (!sheets[sheet]) mistakes.push(`${folder}: there is no sheet "${sheet}"`)
    for (const address of [page.address, ...(page.aliases ?? [])])
      claim(`${address.slice(1)}index.html`, folder)
    claim(`${js}.js`, folder)
    claim(`${css}.css`, folder)
    for (const picture of picturesOf(folder)) claim(`pictures/${basename(picture)}`, folder)
  }
  return mistakes
}

/** Pictures beside a page; they are served under /pictures/. */
export const picturesOf = (folder: string) => globSync(`${folder}/*.{svg,webp}`)
