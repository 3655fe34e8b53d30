/*
 * Builds the scripts of the settings and reset-password pages alone and prints the result.
 */
import { moduleEntries, pageEntries } from '#build/entries.ts'
import { buildScripts } from '#build/scripts.ts'
const entries = [...moduleEntries(), ...(await pageEntries())].filter(({ file }) => /pages\/(settings|reset-password)\//.test(file))
console.log(await buildScripts(entries, '/tmp/t3/dist3/site'))
