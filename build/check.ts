// npm run check: types, lint and unit tests side by side.
import { spawn } from 'node:child_process'
import { prepare } from './build.ts'

/**
 * The command is looked up in `node_modules/.bin`. The name is more than a label for the unit
 * tests: `run` compares it to print their totals.
 */
const jobs: [name: string, ...command: string[]][] = [
  ['types of the pages', 'vue-tsc', '-p', 'tsconfig.json'],
  ['types of the rest', 'tsc', '-p', 'tsconfig.node.json'],
  ['core without a page', 'tsc', '-p', 'tsconfig.core.json'],
  ['lint', 'biome', 'check', '--error-on-warnings', '--diagnostic-level=warn', '--colors=off'],
  ['rules of the house', 'tsx', 'build/house-rules.ts'],
  ['unit tests', 'vitest', 'run', '--reporter=dot', '--silent'],
]

const run = ([name, command, ...args]: (typeof jobs)[number]) =>
  new Promise<boolean>(resolve => {
    const started = Date.now()
    const child = spawn(`node_modules/.bin/${command}`, args, {
      env: { ...process.env, NODE_ENV: 'test', NO_COLOR: '1' },
    })
    let told = ''
    // Output is kept until the job ends, so that jobs running side by side do not mix their lines.
    for (const stream of [child.stdout, child.stderr]) stream.on('data', data => (told += data))
    child.on('exit', code => {
      const time = `${((Date.now() - started) / 1000).toFixed(1)} s`
      // A failed job shows all it told, less long rows of progress dots; a passed one gets a
      // single line.
      console.log(
        code ? `\n✗ ${name}, ${time}\n${told.replace(/^[·x.\s]{20,}/gm, '')}` : `✓ ${name}, ${time}`,
      )
      if (!code && name === 'unit tests')
        console.log(
          told
            .split('\n')
            .filter(line => /Tests|Files/.test(line))
            .join('\n'),
        )
      // A failed job gives false instead of rejecting, so the others still finish and report.
      resolve(!code)
    })
  })

await prepare()
const results = await Promise.all(jobs.map(run))
process.exit(results.every(Boolean) ? 0 : 1)
