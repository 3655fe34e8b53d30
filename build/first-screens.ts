import { resolve } from 'node:path'
import type { Plugin, Rolldown } from 'vite'

/** Where most starts lead. Their code comes in few files, and their styles without those of other screens. */
const FIRST = {
  visitor: ['signin/LoginView.vue'],
  member: ['explorer/ExplorerView.vue', 'shell/BottomTabs.vue'],
}
type Who = keyof typeof FIRST
const everybody = Object.keys(FIRST) as Who[]

type Graph = Parameters<Exclude<Rolldown.CodeSplittingGroup['name'], string>>[1]
type Bundle = Rolldown.OutputBundle
type Chunk = Rolldown.OutputChunk

/** Every module that runs with these. */
function modulesOf(files: string[], graph: Graph) {
  const modules = new Set(files.map(file => resolve(import.meta.dirname, '../app', file)))
  // Without one, the app would only start more slowly, and nobody would know why.
  for (const id of modules)
    if (!graph.getModuleInfo(id)) throw new Error(`build/first-screens.ts: the app has no ${id}`)
  for (const id of modules) for (const other of graph.getModuleInfo(id)?.importedIds ?? []) modules.add(other)
  return modules
}

/**
 * On a network, dozens of small files wait for each other. So there is one file with what everybody's start needs, and
 * one each with what the first screens of visitors and members share with later ones.
 */
export function codeSplitting(): Rolldown.OutputOptions['codeSplitting'] {
  let modules: Record<Who, Set<string>> | undefined
  const usersOf = (id: string, graph: Graph) => {
    modules ??= {
      visitor: modulesOf(['main.ts', ...FIRST.visitor], graph),
      member: modulesOf(['main.ts', ...FIRST.member], graph),
    }
    return everybody.filter(who => modules![who].has(id))
  }
  return {
    groups: [
      { name: (id, graph) => (usersOf(id, graph).length > 1 ? 'start' : null), priority: 1 },
      { name: (id, graph) => usersOf(id, graph)[0] ?? null, minShareCount: 2 },
    ],
  }
}

/** Adds a chunk to `chunks`, after everything that it imports. */
function collect(bundle: Bundle, name: string, chunks: Set<Chunk>, seen = new Set<string>()) {
  const chunk = bundle[name]
  if (chunk?.type !== 'chunk' || seen.has(name)) return
  seen.add(name)
  for (const other of chunk.imports) collect(bundle, other, chunks, seen)
  chunks.add(chunk)
}

/** The chunks that the start runs, and those that come with the first screens. */
export function firstChunks(bundle: Bundle) {
  const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
  const start = new Set<Chunk>()
  for (const { isEntry, fileName } of chunks) if (isEntry) collect(bundle, fileName, start)
  const beside = (who: Who) => {
    const its = new Set<Chunk>()
    for (const { facadeModuleId, fileName } of chunks)
      if (FIRST[who].some(file => facadeModuleId?.endsWith(`/app/${file}`))) collect(bundle, fileName, its)
    return [...its].filter(chunk => !start.has(chunk))
  }
  return { start: [...start], visitor: beside('visitor'), member: beside('member') }
}

/**
 * Makes two sheets: one for the first screens, which the page waits for, and one for all others, which comes with the
 * first of them. With a sheet for each, every new screen would lay out the whole page anew, and the rules of a control
 * could come after those of the screens that change it.
 */
export const twoSheets: Plugin = {
  name: 'two-sheets',
  generateBundle(_, bundle) {
    const first = new Set(Object.values(firstChunks(bundle)).flat())
    const all = new Set(first)
    for (const chunk of all) for (const name of chunk.dynamicImports) collect(bundle, name, all)

    const join = (name: string, chunks: Chunk[]) => {
      const styled = chunks.filter(chunk => chunk.viteMetadata?.importedCss.size)
      let source = ''
      for (const file of new Set(styled.flatMap(chunk => [...chunk.viteMetadata!.importedCss]))) {
        const sheet = bundle[file]
        if (sheet?.type === 'asset') source += sheet.source
        delete bundle[file]
      }
      const sheet = this.getFileName(this.emitFile({ type: 'asset', name, source }))
      for (const chunk of styled) chunk.viteMetadata!.importedCss = new Set([sheet])
    }
    const later = [...all].filter(chunk => !first.has(chunk))
    join('first.css', [...first])
    join('later.css', later)
  },
}
