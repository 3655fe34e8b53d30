/*
 * Checks the shared game sound against the browser's real audio. The first test puts a meter in
 * front of the loudspeaker and follows loudness and context state through tap, mute, music and a
 * hidden page. The second puts the game in a frame and sends the same unlock message from
 * different windows. Objects are hung on the page's window so that later steps can reach them by
 * plain expressions.
 */
import { expect, test } from '../kit/fixtures.ts'
import { openGame } from '../kit/match-pages.ts'

test('a game sounds from the first tap on, and falls silent when muted or hidden', async ({
  context,
  local,
}) => {
  const page = await openGame(context, local)
  // A meter between the game's sound and the loudspeaker.
  await page.evaluate(() => {
    // The original is kept because the replacement calls it twice; calling the replaced method
    // there would recurse without end.
    const connect = AudioNode.prototype.connect as (this: AudioNode, to: AudioNode) => AudioNode
    let meter: AnalyserNode | undefined
    AudioNode.prototype.connect = function (this: AudioNode, to: AudioNode) {
      // Only a gain node that goes straight to the loudspeaker is measured. The meter is a side
      // branch: the node is connected to it as well as to its real target, so the sound itself is
      // unchanged.
      if (to === this.context.destination && this instanceof GainNode) {
        meter = this.context.createAnalyser()
        connect.call(this, meter)
      }
      return connect.call(this, to)
    } as typeof AudioNode.prototype.connect
    // The largest distance from zero in the last 2048 samples. Before any node has been connected
    // there is no meter, the array stays at zeros, and the answer is 0.
    const loudness = () => {
      const wave = new Float32Array(2048)
      meter?.getFloatTimeDomainData(wave)
      return Math.max(...wave.map(Math.abs))
    }
    const audio = window.GameAudio!.create({ storageKey: 'testMuted' })
    audio.installUnlock()
    audio.beep(440, 5, 'sine', 0.5)
    Object.assign(window, { audio, loudness })
  })
  const ask = <T>(expression: string) => page.evaluate<T>(expression)
  // No audio context exists before the first gesture, although a sound has already been asked for.
  expect(await ask('audio.context')).toBeNull()

  await page.mouse.click(10, 10)
  await expect.poll(() => ask('audio.context.state')).toBe('running')
  // What was asked for before the tap is not made up for.
  expect(await ask('loudness()')).toBe(0)
  await ask('audio.beep(440, 20, "sine", 0.5)')
  await expect.poll(() => ask('loudness()')).toBeGreaterThan(0.01)
  await ask('audio.setMuted(true)')
  await expect.poll(() => ask('loudness()')).toBe(0)
  expect(await ask('localStorage.testMuted')).toBe('1')

  await ask('audio.setMuted(false), audio.startMusic({ roots: [57], bpm: 240 })')
  await expect.poll(() => ask('loudness()')).toBeGreaterThan(0.005)
  // An own property on the document hides the browser's getter. It has to be configurable, or the
  // delete further down could not uncover the real value again.
  await ask(`Object.defineProperty(document, 'hidden', { value: true, configurable: true }),
    document.dispatchEvent(new Event('visibilitychange'))`)
  await expect.poll(() => ask('audio.context.state')).toBe('suspended')
  await ask(`delete document.hidden, document.dispatchEvent(new Event('visibilitychange'))`)
  await expect.poll(() => ask('audio.context.state')).toBe('running')
})

test('in the app’s frame the app can let the sound out, nobody else', async ({ context, local }) => {
  const page = await openGame(context, local)
  await page.evaluate(async () => {
    // Set before the frame is created, so that the game inside can pick it up while it loads; the
    // last check reads it there.
    window.AppConfig!.API_BASE_URL = 'https://api.example'
    const frame = document.createElement('iframe')
    frame.src = `${location.pathname}?embed=1`
    document.body.append(frame)
    await new Promise(loaded => frame.addEventListener('load', loaded))
    const game = frame.contentWindow as Window
    const audio = game.GameAudio!.create()
    audio.installUnlock()
    Object.assign(window, { game, audio })
  })
  const state = () => page.evaluate<string | null>('audio.context && audio.context.state')
  // The message is the same all three times, only sender and receiver change: first the game to
  // itself, then the app to itself, and neither may start the sound. Only the third, from the app
  // to the game, does.
  await page.evaluate(`game.eval("postMessage({ type: 'audio-unlock' }, location.origin)")`)
  await page.evaluate(`postMessage({ type: 'audio-unlock' }, location.origin)`)
  expect(await state()).toBeNull()
  await page.evaluate(`game.postMessage({ type: 'audio-unlock' }, location.origin)`)
  await expect.poll(state).toBe('running')
  // The frame takes its backend from the app.
  expect(await page.evaluate('game.AppConfig.API_BASE_URL')).toBe('https://api.example')
})
