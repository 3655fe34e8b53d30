/*
 * Has Vite bundle an entry that exists only in memory and re-exports the chosen names, then
 * returns the resulting code as text without writing a file.
 */
import { build, type Rolldown } from 'vite'

/** A classic script that installs a global with these of a library's exports, and nothing else of it. */
export async function libraryScript(
  library: string,
  names: Iterable<string>,
  global: string,
): Promise<string> {
  const built = await build({
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    define: {
      'process.env.NODE_ENV': '"production"',
      __VUE_OPTIONS_API__: 'false',
      __VUE_PROD_DEVTOOLS__: 'false',
      __VUE_PROD_HYDRATION_MISMATCH_DETAILS__: 'false',
    },
    plugins: [
      {
        name: 'used',
        resolveId: id => (id === 'used' ? id : null),
        // An array in a template is joined with commas, so b and a become `export { a,b }`.
        // Sorting keeps the entry the same in whatever order the names arrive.
        load: id => (id === 'used' ? `export { ${[...names].sort()} } from '${library}'` : null),
      },
    ],
    build: {
      write: false,
      target: 'es2022',
      rolldownOptions: {
        input: 'used',
        preserveEntrySignatures: 'strict',
        output: { format: 'iife', name: global },
      },
    },
  })
  const [script] = (built as Rolldown.RolldownOutput).output
  return script.code
}
