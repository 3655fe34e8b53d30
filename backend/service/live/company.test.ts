/*
 * Lets sample hosts and visitors act in live rooms while the test moves the clock, and checks what
 * they do. Each test enters with connection 'a', wakes the room through `liven` and lets minutes
 * go by. Losing that connection must bring the room to rest, which shows in counts that no longer
 * change.
 */
import { expect, test } from 'vitest'
import { newWorld } from '../../testing.ts'
import { say } from './chat.ts'
import { liven } from './company.ts'
import { beat, join, lose } from './room.ts'
import { goLive } from './running.ts'
import { companyRules } from './sample-host.ts'
import { plain } from './samples.ts'
import { livesOf, viewersOf } from './sessions.ts'
import { invite } from './stage.ts'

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
    // Forgets what entering itself sent, so that only later events are checked.
    world.sent.length = 0
  }
  // `splice(0)` empties the list while reading it, so a second call returns only what is new.
  const heard = () => world.sent.splice(0).filter(({ to }) => to === 'a')

  enter()
  minute(world)
  expect(heard()).toEqual([])

  // While this is off, `liven` returns without starting anything. That is why the room stayed
  // silent above and has to be entered again now.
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
  // Taken one minute after the last viewer left and compared a minute later: neither messages nor
  // viewers may have moved.
  const { messages } = live.sums
  const viewers = viewersOf(live).size
  minute(world)
  expect([live.sums.messages, viewersOf(live).size]).toEqual([messages, viewers])
})

test('somebody real who goes live has visitors, who come onto the stage when they are asked', () => {
  const world = newWorld()
  companyRules(world).awake = true
  const ana = world.find({ nickname: 'ana' })!
  const live = goLive(world, ana, { ...plain, title: null, format: 'audio' })
  join(world, ana, live.id, 'a')
  liven(world, live.id)
  for (let n = 0; n < 5; n++) {
    minute(world)
    beat(world, live)
  }
  expect(viewersOf(live).size).toBeGreaterThan(2)
  expect(live.sums.messages).toBeGreaterThan(2)
  const [visitor] = viewersOf(live).keys()
  invite(world, ana, live.id, visitor!.profile_secure_id)
  minute(world)
  // The invitation is sent before the minute passes, and by its end the visitor is on stage, with
  // nobody else.
  expect([...live.guests]).toEqual([visitor])

  lose(world, 'a')
  minute(world)
  const { messages } = live.sums
  minute(world)
  expect(live.sums.messages).toBe(messages)
})
