import vue from '@vitejs/plugin-vue'
import { build } from 'vite'
import { type Entry, moduleEntries } from './entries.ts'
import { settings } from './settings.ts'
import { unbuiltGames } from './unbuilt-games.ts'
import { notesVue } from './vue.ts'
import { vueOptions } from './vue-options.ts'

/** Libraries that the pages load once and share; a script takes them from the window. */
const globals = { vue: 'Vue', 'socket.io-client': 'io', leaflet: 'L', three: 'THREE' }

/** Where a page is swapped in, its script can come before the framework that it takes from the window. */
const awaitVue = `(function start() {
  if (!window.Vue) return document.querySelector('script[src$="/vendor/vue.js"]')?.addEventListener('load', start, { once: true });
`
const usesVue = ({ imports }: { imports: string[] }) => imports.includes('vue')

/**
 * Builds each entry into one classic script at its own address, its styles into the sheet of the same name.
 * Returns what went wrong: one faulty page leaves the others usable.
 */
export async function buildScripts(entries: Entry[], outDir: string, watch = false): Promise<string[]> {
  const shared = JSON.stringify(moduleEntries().map(entry => `/${entry.js}.js`))
  const results = await Promise.allSettled(
    entries.map(async entry => {
      const built = await build({
        configFile: false,
        publicDir: false,
        logLevel: 'warn',
        plugins: [vue(vueOptions), notesVue],
        define: {
          ...settings,
          'process.env.NODE_ENV': '"production"',
          __VUE_OPTIONS_API__: 'true',
          __VUE_PROD_DEVTOOLS__: 'false',
          __SHARED_SCRIPTS__: shared,
          __UNBUILT_GAMES__: JSON.stringify(unbuiltGames),
        },
        build: {
          outDir,
          emptyOutDir: false,
          sourcemap: true,
          target: 'es2022',
          cssCodeSplit: false,
          watch: watch ? {} : null,
          reportCompressedSize: false,
          assetsInlineLimit: 0,
          rolldownOptions: {
            checks: { bundlerTimings: false },
            input: entry.file,
            external: Object.keys(globals),
            output: {
              format: 'iife',
              globals,
              banner: chunk => (usesVue(chunk) ? awaitVue : ''),
              footer: chunk => (usesVue(chunk) ? '})()' : ''),
              entryFileNames: `${entry.js}.js`,
              assetFileNames: asset =>
                asset.names.some(name => name.endsWith('.css'))
                  ? `${entry.css}.css`
                  : 'assets/[name]-[hash][extname]',
            },
          },
        },
      })
      // A watcher answers before its first files are there, which the pages' HTML is made from.
      if ('on' in built)
        await new Promise<void>(resolve => {
          built.on('event', ({ code }) => {
            if (code === 'END' || code === 'ERROR') resolve()
          })
        })
    }),
  )
  return results.flatMap(result => (result.status === 'rejected' ? [String(result.reason)] : []))
}
