import { expect, it } from 'vitest'
import { isPersonal, lasting, personal } from './personal.ts'

it('says of every declared key whether it dies with the session', () => {
  const files = import.meta.glob<Record<string, unknown>>(['./*.ts', '!./personal*'], { eager: true })
  const declared = Object.values(files).flatMap(file =>
    Object.values(file).flatMap(keys => Object.values(keys as Record<string, string>)),
  )
  expect([...personal, ...lasting].sort()).toEqual(declared.sort())
})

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
