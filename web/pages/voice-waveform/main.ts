/*
 * Shows the microphone's levels as bars on a canvas and logs each step on the page. `start`
 * gathers stream, context and analyser into `running`; `draw` then calls itself for each frame
 * until `stop` cancels it and frees them.
 */
import { element, whenParsed } from '#web/frame/dom.ts'
import { barsOf } from './bars.ts'
import './style.css'

/**
 * What one run holds and has to give back; `frame` is the id of the next drawing, needed to cancel
 * it.
 */
interface Running {
  stream: MediaStream
  context: AudioContext
  analyser: AnalyserNode
  frame: number
}
let running: Running | null = null
/** Counts the starts and stops: a microphone that comes too late is given back. */
let turn = 0

const byId = <E extends HTMLElement>(id: string) => document.getElementById(id) as E | null
const log = (text: string, mark: 'ok' | 'err' = 'ok') => byId('log')?.append(element('p', mark, text))

function showRunning(isRunning: boolean) {
  const [start, stop] = [byId<HTMLButtonElement>('start'), byId<HTMLButtonElement>('stop')]
  if (start) start.disabled = isRunning
  if (stop) stop.disabled = !isRunning
}

function draw() {
  const surface = byId<HTMLCanvasElement>('c')
  const paint = surface?.getContext('2d')
  // Without a run, no further frame is asked for, and the loop ends.
  if (!running || !surface || !paint) return
  const levels = new Uint8Array(running.analyser.frequencyBinCount)
  running.analyser.getByteFrequencyData(levels)
  paint.clearRect(0, 0, surface.width, surface.height)
  paint.fillStyle = '#ec1380'
  for (const { x, y, width, height } of barsOf(levels, surface.width, surface.height))
    paint.fillRect(x, y, width, height)
  running.frame = requestAnimationFrame(draw)
}

/**
 * Either may be absent, as a start can fail at any step. Closing the context doesn't release the
 * microphone; stopping its tracks does.
 */
function free(stream?: MediaStream, context?: AudioContext) {
  for (const track of stream?.getTracks() ?? []) track.stop()
  context?.close().catch(() => {})
}

async function start() {
  const mine = ++turn
  let stream: MediaStream | undefined
  let context: AudioContext | undefined
  try {
    log('Requesting microphone...')
    stream = await navigator.mediaDevices.getUserMedia({ audio: true })
    // While permission was being asked for, another start or a stop may have raised `turn`; this
    // stream then belongs to no run.
    if (mine !== turn) return free(stream)
    log('Mic OK')
    context = new AudioContext()
    // Browsers may begin a context suspended, and the analyser would get no sound.
    if (context.state === 'suspended') {
      await context.resume()
      log('AudioContext resumed')
    }
    const analyser = new AnalyserNode(context, { fftSize: 256, smoothingTimeConstant: 0.6 })
    // The analyser isn't connected to the output, so the person doesn't hear themselves.
    context.createMediaStreamSource(stream).connect(analyser)
    log('Analyser connected')
    // Checked again, since resuming is a wait, too.
    if (mine !== turn) return free(stream, context)
    // Must be set before `draw`, which does nothing without it.
    running = { stream, context, analyser, frame: 0 }
    showRunning(true)
    draw()
  } catch (error) {
    free(stream, context)
    log(`Error: ${(error as Error).message}`, 'err')
  }
}

function stop() {
  // Raised even when nothing runs yet, so that a start still waiting gives up.
  turn++
  if (running) {
    cancelAnimationFrame(running.frame)
    free(running.stream, running.context)
  }
  running = null
  showRunning(false)
  log('Stopped')
}

whenParsed(() => {
  byId('start')?.addEventListener('click', start)
  byId('stop')?.addEventListener('click', stop)
})
