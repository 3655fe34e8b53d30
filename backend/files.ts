import { readdirSync } from 'node:fs'
import { fileURLToPath, pathToFileURL } from 'node:url'

/** The default exports of every file in a folder beside this one: one file a subject, joined here. */
export async function join<T>(folder: string): Promise<T[]> {
  const place = fileURLToPath(new URL(`./${folder}/`, import.meta.url))
  const names = readdirSync(place).filter(name => name.endsWith('.ts') && !name.endsWith('.test.ts'))
  const modules = await Promise.all(names.sort().map(name => import(pathToFileURL(place + name).href)))
  return modules.flatMap(module => module.default as T[])
}
