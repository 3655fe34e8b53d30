// Finds what stands in the wrong place, and says where it belongs. The linter looks after imports and globals.
import { readFileSync } from 'node:fs'
import { globSync } from 'tinyglobby'

interface Rule {
  found: RegExp
  /** Files, or folders with a slash at their end. */
  mayStandIn: RegExp
  instead: string
}
const rules: Rule[] = [
  {
    // Not `/local/photon/api/`, which is another service's.
    found: /(?<!\w)\/api\//,
    mayStandIn: /\/api\.ts$|^web\/(http|session)\//,
    instead: 'a request stands in the api.ts of its subject, as a small function with a name',
  },
  {
    found: /['"`]lu:(logout|session-ending)\b/,
    mayStandIn: /^core\/(page\/session-end\.ts$|globals\/)/,
    instead: 'state of a person is made with personal(); atSessionEnd() does what else there is to do',
  },
  {
    found: /\b(use|on)Reconnect\(/,
    // Where something else is done than reading a list again: the deck, an open stream, a search that runs on a map, what
    // waits to be sent, how many are there to play with.
    mayStandIn:
      /\/realtime\/|^app\/(boot|explorer|find-me|live|parties\/page\/photos)\/|^web\/(header|pages\/games)\//,
    instead: 'what the service has is a reading (core/page/reading.ts), and read again by itself',
  },
  {
    found: /z-index: *\d{4}/,
    // Painted before any other file is there.
    mayStandIn: /^app\/index\.html$/,
    instead:
      'what floats above a page takes its order from core/look/stacking.ts; a page orders its own parts below 1000',
  },
]

/** The same text with its comments blanked out, so that the lines keep their numbers. */
const withoutComments = (text: string) =>
  text.replace(/\/\*[\s\S]*?\*\/|(?<![^\s])\/\/.*/g, comment => comment.replace(/\S/g, ' '))

const sources = globSync('{app,web,ui,core}/**/*.{ts,vue,css,html}', {
  // Tests play the backend, and the session's end.
  ignore: ['**/*.test.ts', '**/{test,fake,scripted}-*.ts'],
})
const faults = sources.sort().flatMap(file => {
  const broken = rules.filter(({ mayStandIn }) => !mayStandIn.test(file))
  const lines = withoutComments(readFileSync(file, 'utf8')).split('\n')
  return lines.flatMap((line, i) =>
    broken
      .filter(({ found }) => found.test(line))
      .map(({ instead }) => `${file}:${i + 1}: ${line.trim()}\n  ${instead}`),
  )
})
if (faults.length) {
  console.error(faults.join('\n'))
  process.exit(1)
}
