import { soundKit } from '../kit/sound.ts'
import { type Layer, playLayer } from './synth.ts'
import { jingle, voiceOf } from './voices.ts'

const { engine } = soundKit({ storageKey: 'pokeMuted' })

/** Where sounds are made; nothing before the first tap. */
export const getCtx = () => engine?.context ?? null
export const unlock = () => engine?.unlock()

/** A stopped context plays all that it was given at once when it comes back: one sound may wait, no more. */
let oneWaits = false
function play(layers: Layer[]) {
  const context = getCtx()
  if (!context) return
  const waits = context.state !== 'running'
  if (waits && oneWaits) return
  oneWaits = waits
  try {
    for (const layer of layers) playLayer(context, context.destination, layer, context.currentTime)
  } catch {}
}

export const playPokeSound = (emoji: string, combo = 1) => play(voiceOf(emoji, combo))
export const playLevelUpSound = () => play(jingle)
