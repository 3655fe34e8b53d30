/*
 * Packs three files with zip and has the unzip program test and extract them, so that a reader
 * which shares no code with the packer judges the format.
 */
import { execFileSync, spawnSync } from 'node:child_process'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { expect, test } from 'vitest'
import { zip } from './zip.ts'

// spawnSync reports an error when the program can't be started, as where unzip isn't installed.
test.skipIf(spawnSync('unzip', ['-v']).error)('others can read the archives', () => {
  // Covers repetitive text, an empty file with a name beyond ASCII, and a zero byte.
  const files = { 'index.html': '<p>Hé</p>'.repeat(999), 'js/é.js': '', 'z.bin': '\0\xff' }
  const packed = zip(Object.entries(files).map(([name, text]) => ({ name, data: Buffer.from(text) })))
  const folder = mkdtempSync(`${tmpdir()}/zip-`)
  try {
    writeFileSync(`${folder}/a.zip`, packed)
    expect(execFileSync('unzip', ['-t', `${folder}/a.zip`], { encoding: 'utf8' })).toContain('No errors')
    const read = (name: string) =>
      execFileSync('unzip', ['-p', `${folder}/a.zip`, name], { encoding: 'utf8' })
    expect([read('index.html'), read('z.bin')]).toEqual([files['index.html'], files['z.bin']])
  } finally {
    rmSync(folder, { recursive: true })
  }
})
