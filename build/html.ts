/*
 * Builds the whole HTML document of a page from its entry and writes it under each of the page's
 * addresses. writePages() calls pageHtml() once per entry and hands it a test of what exists in
 * the output folder; a script or stylesheet gets a tag only if it passes. So those files must be
 * in the output folder before the pages are written. The theme loaders are read relative to the
 * working directory and copied into the page itself.
 */
import { cpSync, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { basename, dirname } from 'node:path'
import { themes } from '#core/look/tokens.ts'
import { moduleSets } from '#web/module-sets.ts'
import type { Page } from '#web/page.ts'
import type { PageEntry } from './entries.ts'
import { picturesOf } from './mistakes.ts'

const HEADER = 'shared/components/header'

/**
 * The ampersand has to go first, or it would escape the entities that the other two replacements
 * make.
 */
const markup = (text: string) => text.replace(/&/g, '&amp;').replace(/"/g, '&quot;').replace(/</g, '&lt;')

/** The ground of a page under /games/ stands before its styles arrive. */
function criticalStyle({ address, ground }: Page) {
  // A page's own ground holds for both the light and the dark theme.
  if (!address.startsWith('/games/')) return ''
  const [light, dark] = ground ? [ground, ground] : [themes.light.page, themes.dark.page]
  return `<style>html{background:${light}}html.dark{background:${dark}}body{margin:0}</style>\n`
}

/** A page's HTML. `has` tells whether a file exists in the built tree. */
export function pageHtml({ page, folder, js, css, kind }: PageEntry, has: (path: string) => boolean): string {
  // Where a folder has a body.html, page.mount has no effect.
  const bodyFile = `${folder}/body.html`
  const mount = page.mount ?? 'app'
  const body = existsSync(bodyFile) ? readFileSync(bodyFile, 'utf8').trim() : `<div id="${mount}"></div>`
  const step = page.registrationStep
  const wanted = [
    ...moduleSets[page.modules],
    ...(page.moreModules ?? []),
    ...(step ? ['shared/components/registration-progress'] : []),
  ]
  const hasHeader = page.header !== false && wanted.includes(HEADER)
  // Rules of later sheets win over equal ones before them, so this order matters. A module's sheet
  // is found by the last part of its path: shared/components/header leads to css/header. A sheet
  // named twice keeps its first place.
  const sheets = [
    'css/site',
    css,
    ...(page.sheets ?? []),
    ...(step ? ['css/register-progress'] : []),
    ...wanted.map(path => `css/${path.split('/').pop()}`),
  ]
  const scripts = (paths: string[]) =>
    paths
      .filter(path => has(`${path}.js`))
      .map(path => `<script src="/${path}.js"></script>`)
      .join('\n')
  const modules = scripts(wanted.map(path => `js/${path}`))
  // These script tags block the parser, so in the head they run before any element of the body
  // exists.
  const inHead = kind === 'games'
  const loaders = !page.address.startsWith('/games/')
    ? ['web/frame/theme-loader.js']
    : [
        'web/games/runtime/theme-loader.js',
        ...(page.themeTransitions ? ['web/games/runtime/theme-transitions.js'] : []),
        ...(inHead ? ['web/games/runtime/app-frame.js'] : []),
      ]
  // A game is played with quick taps and two fingers: the page must not zoom.
  const viewport = `width=device-width, initial-scale=1${inHead ? ', viewport-fit=cover, maximum-scale=1, user-scalable=no' : ''}`
  // The loaders stand inline and ahead of the stylesheets, so they run without waiting for a
  // request. A page with leadsTo has its script at the start of the body, before the content, and
  // a refresh for browsers without scripts.
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="${viewport}">
<script>
${loaders.map(file => readFileSync(file, 'utf8').trim()).join('\n')}
</script>
${criticalStyle(page)}<title>${markup(page.title)}</title>
${page.description ? `<meta name="description" content="${markup(page.description)}">\n` : ''}<link rel="icon" href="/favicon.svg" type="image/svg+xml">
<link rel="preload" href="/fonts/plus-jakarta-sans.woff2" as="font" type="font/woff2" crossorigin>
${[...new Set(sheets)]
  .filter(path => has(`${path}.css`))
  .map(path => `<link rel="stylesheet" href="/${path}.css">`)
  .join('\n')}
${hasHeader ? '<link rel="preload" href="/components/header.html" as="fetch" crossorigin>\n' : ''}${inHead ? modules : ''}${page.leadsTo ? `<noscript><meta http-equiv="refresh" content="0;url=${markup(page.leadsTo)}"></noscript>` : ''}
</head>
<body class="${page.bodyClass ?? 'bg-page text-ink font-display'}"${step ? ` data-reg-step="${step}"` : ''}>
${page.leadsTo ? scripts([js]) : ''}${hasHeader ? '<div id="app-header-container"></div>\n' : ''}${body}
${inHead ? '' : modules}
${page.leadsTo ? '' : scripts([js])}
</body>
</html>
`
}

/** Writes each page's HTML; the pictures beside a page get addresses under /pictures/. */
export function writePages(pages: PageEntry[], outDir: string) {
  for (const entry of pages) {
    const html = pageHtml(entry, path => existsSync(`${outDir}/${path}`))
    for (const address of [entry.page.address, ...(entry.page.aliases ?? [])]) {
      // An address has to begin and end with a slash: /games/ becomes games/index.html in the
      // output folder.
      const file = `${outDir}${address}index.html`
      mkdirSync(dirname(file), { recursive: true })
      writeFileSync(file, html)
    }
    // Only the file's name is kept, so of two pictures with the same name the later one stays.
    for (const picture of picturesOf(entry.folder)) cpSync(picture, `${outDir}/pictures/${basename(picture)}`)
  }
}
