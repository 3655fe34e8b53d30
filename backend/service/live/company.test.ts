import { expect, test } from 'vitest'
import { newWorld } from '../../testing.ts'
import { say } from './chat.ts'
import { liven } from './company.ts'
import { join, lose } from './room.ts'
import { companyRules } from './sample-host.ts'
import { livesOf, viewersOf } from './sessions.ts'

const minute = (world: ReturnType<typeof newWorld>) => {
  for (let n = 0; n < 60; n++) world.moveClock(1000)
}

test('sample rooms live only while somebody watches, and their hosts answer', () => {
  const world = newWorld()
  const ana = world.find({ nickname: 'ana' })!
  const live = livesOf(world).find(({ host }) => host.nickname === 'amira')!
  const enter = () => {
    join(world, ana, live.id, 'a')
    liven(world, live.id)
    world.sent.length = 0
  }
  const heard = () => world.sent.splice(0).filter(({ to }) => to === 'a')

  enter()
  minute(world)
  expect(heard()).toEqual([])

  companyRules(world).awake = true
  enter()
  say(world, ana, live.id, 'a', 'Hello everybody', '1')
  minute(world)
  const lines = heard().flatMap(({ event, payload }) =>
    event === 'live:chat_message' ? [payload as { nickname: string; text: string }] : [],
  )
  expect(lines.some(({ nickname, text }) => nickname === 'Amira' && text.includes('Ana'))).toBe(true)
  expect(lines.length).toBeGreaterThan(3)

  lose(world, 'a')
  minute(world)
  const { messages } = live.sums
  const viewers = viewersOf(live).size
  minute(world)
  expect([live.sums.messages, viewersOf(live).size]).toEqual([messages, viewers])
})
