/*
 * Builds the app and writes into its page what the browser should fetch early. `sharedModules`
 * adds tags for the shared modules that have an entry, `firstScreen` an inline script that picks
 * the preloads for a visitor or a member. The same entries go into the app as
 * `__SHARED_SCRIPTS__`, so the tags and that list agree.
 */
import { resolve } from 'node:path'
import tailwindcss from '@tailwindcss/vite'
import vue from '@vitejs/plugin-vue'
import { defineConfig, type HtmlTagDescriptor, type Plugin } from 'vite'
import { hasSheet, moduleEntries } from '../build/entries.ts'
import { codeSplitting, firstChunks, twoSheets } from '../build/first-screens.ts'
import { OUT } from '../build/out.ts'
import { settings } from '../build/settings.ts'
import { unbuiltGames } from '../build/unbuilt-games.ts'
import { vueOptions } from '../build/vue-options.ts'
import {
  baseModules,
  memberModules,
  otherModules,
  profileModule,
  realtimeModule,
} from './boot/shared-modules.ts'

const first = [...baseModules, ...otherModules]
/**
 * `first` is preloaded for everybody, the profile and realtime modules for members only. The other
 * member modules get no preload here, just a link to their style sheet if they have one.
 */
const shared = [...first, profileModule, realtimeModule, ...memberModules]
const built = moduleEntries().filter(entry => shared.includes(`/${entry.js}.js`))

/**
 * The start runs the shared modules one after the other; a slow network need not fetch them that way. Some have a
 * style sheet beside them, which a page has to link.
 */
const sharedModules: Plugin = {
  name: 'shared-modules',
  transformIndexHtml: () =>
    built.flatMap((entry): HtmlTagDescriptor[] => [
      ...(first.includes(`/${entry.js}.js`)
        ? [
            {
              tag: 'link',
              attrs: { rel: 'preload', as: 'script', href: `/${entry.js}.js` },
              injectTo: 'head' as const,
            },
          ]
        : []),
      ...(hasSheet(entry)
        ? [
            {
              tag: 'link',
              attrs: { rel: 'stylesheet', href: `/${entry.css}.css` },
              injectTo: 'body' as const,
            },
          ]
        : []),
    ]),
}

/** Fetches the first screen's files beside the app's own script, not after it has run. */
const firstScreen: Plugin = {
  name: 'first-screen',
  transformIndexHtml: {
    order: 'post',
    handler(html, { bundle }) {
      // The dev server has no bundle, so there are no chunks to name.
      if (!bundle) return
      const chunks = firstChunks(bundle)
      // The keys are DOM properties, not attributes, because the script assigns them to the link:
      // hence `crossOrigin`. Its empty value makes the fetch match that of a module script.
      const linksTo = (who: 'visitor' | 'member') =>
        chunks[who].map(({ fileName }) => ({ rel: 'modulepreload', crossOrigin: '', href: `./${fileName}` }))
      const modules = [profileModule, realtimeModule].map(href => ({ rel: 'preload', as: 'script', href }))
      const member = [...modules, ...linksTo('member')]
      // Reading `localStorage` can throw where storage is blocked; the person then counts as a
      // visitor. The token is looked for, not checked: a wrong guess only changes what is
      // preloaded.
      const script = `<script>
;(() => {
  let isMember = false
  try {
    isMember = !!localStorage.getItem('jwt')
  } catch {}
  for (const link of isMember ? ${JSON.stringify(member)} : ${JSON.stringify(linksTo('visitor'))})
    document.head.append(Object.assign(document.createElement('link'), link))
})()
</script>
`
      // Before the style sheets, which a script after them would wait for.
      return html.replace('<style>', found => script + found)
    },
  },
}

/**
 * `define` puts its values into the code as they are, so lists go through `JSON.stringify`.
 * `emptyOutDir` is set because Vite doesn't clear a directory outside `root` unless told to.
 */
export default defineConfig({
  root: 'app',
  base: './',
  publicDir: '../generated/public',
  plugins: [vue(vueOptions), tailwindcss(), sharedModules, firstScreen, twoSheets],
  define: {
    ...settings,
    __SHARED_SCRIPTS__: JSON.stringify(built.map(entry => `/${entry.js}.js`)),
    __UNBUILT_GAMES__: JSON.stringify(unbuiltGames),
    __VUE_OPTIONS_API__: 'false',
  },
  build: {
    outDir: resolve(OUT, 'app'),
    emptyOutDir: true,
    target: 'es2022',
    sourcemap: true,
    reportCompressedSize: false,
    chunkSizeWarningLimit: 700,
    rolldownOptions: { output: { codeSplitting: codeSplitting() }, checks: { bundlerTimings: false } },
  },
  server: { port: 5173, strictPort: true },
})
