/*
 * Checks `isPersonal`: `jwt` must match whole, so `jwt_2` fails, while names ending in `_` match
 * as beginnings.
 */
import { expect, it } from 'vitest'
import { isPersonal } from './personal.ts'

it('knows keys that carry an id by their beginning, and others by the whole name', () => {
  const keys = [
    'jwt',
    'chat_context_dismissed_102',
    'safety_strip_v1_7',
    'jwt_2',
    'lu:unsent-chat:102',
    'theme',
  ]
  expect(keys.filter(isPersonal)).toEqual(keys.slice(0, 3))
})
