import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import tailwindcss from '@tailwindcss/vite'
import vue from '@vitejs/plugin-vue'
import { defineConfig, type HtmlTagDescriptor, type Plugin } from 'vite'
import { moduleEntries } from '../build/entries.ts'
import { OUT } from '../build/out.ts'
import { settings } from '../build/settings.ts'
import { vueOptions } from '../build/vue-options.ts'
import { baseModules, memberModules, otherModules } from './boot/shared-modules.ts'

const first = [...baseModules, ...otherModules]
const built = moduleEntries().filter(entry => [...first, ...memberModules].includes(`/${entry.js}.js`))

/**
 * The start runs the shared modules one after the other; a slow network need not fetch them that way. Some have a
 * style sheet beside them, which a page has to link.
 */
const sharedModules: Plugin = {
  name: 'shared-modules',
  transformIndexHtml: () =>
    built.flatMap(({ file, js, css }): HtmlTagDescriptor[] => [
      ...(first.includes(`/${js}.js`)
        ? [
            {
              tag: 'link',
              attrs: { rel: 'preload', as: 'script', href: `/${js}.js` },
              injectTo: 'head' as const,
            },
          ]
        : []),
      ...(existsSync(file.replace(/ts$/, 'css'))
        ? [{ tag: 'link', attrs: { rel: 'stylesheet', href: `/${css}.css` }, injectTo: 'body' as const }]
        : []),
    ]),
}

export default defineConfig({
  root: 'app',
  base: './',
  publicDir: '../generated/public',
  plugins: [vue(vueOptions), tailwindcss(), sharedModules],
  define: {
    ...settings,
    __SHARED_SCRIPTS__: JSON.stringify(built.map(entry => `/${entry.js}.js`)),
    __VUE_OPTIONS_API__: 'false',
  },
  build: {
    outDir: resolve(OUT, 'app'),
    emptyOutDir: true,
    target: 'es2022',
    sourcemap: true,
    reportCompressedSize: false,
    chunkSizeWarningLimit: 700,
    rolldownOptions: { checks: { bundlerTimings: false } },
  },
  server: { port: 5173, strictPort: true },
})
