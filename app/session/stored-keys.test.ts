/*
 * Compares the keys that the storage modules export with the two lists that sort them: a key in
 * neither list, or in both, fails.
 */
import { expect, it } from 'vitest'
import { lasting, personal } from '#core/storage/personal.ts'

it('every declared key says whether it dies with the session', () => {
  const files = import.meta.glob<Record<string, string | Record<string, string>>>(
    ['../../core/storage/*.ts', '!../../core/storage/{personal,photos}*'],
    { eager: true },
  )
  const declared = Object.values(files).flatMap(file =>
    Object.values(file).flatMap(key => (typeof key === 'string' ? [key] : Object.values(key))),
  )
  expect([...personal, ...lasting].sort()).toEqual(declared.sort())
})
