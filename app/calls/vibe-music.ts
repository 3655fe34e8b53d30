import { isNative } from '../native/phone.ts'
import { phoneAudio } from './audio-plugin.ts'

const VOLUME = 0.5
/** On the phone, every track has this name. */
const asset = { assetId: 'vibe_music' }
const ignore = () => {}

/** Ends the track that plays. */
let end: (() => unknown) | undefined
let turn: Promise<unknown> = Promise.resolve()
let wishes = 0

/**
 * Ends the track that plays and starts another one, if any. One change waits for the other, and by its turn the person
 * may have gone on: a track that is no longer wanted stays silent.
 */
function change(start?: (isWanted: () => boolean) => unknown): Promise<void> {
  const wish = ++wishes
  const isWanted = () => wish === wishes
  const changed = turn
    .then(async () => {
      await end?.()
      end = undefined
      if (isWanted()) await start?.(isWanted)
    })
    .catch(complain)
  turn = changed
  return changed
}
const complain = (error: unknown) => console.debug('[useNativeAudio] Background music failed:', error)

async function playOnPhone(url: string, isWanted: () => boolean) {
  const audio = phoneAudio()
  if (!audio) return
  end = async () => {
    await audio.stop(asset).catch(ignore)
    await audio.unload(asset).catch(ignore)
  }
  try {
    await audio.preload({ ...asset, assetPath: url, volume: VOLUME, isUrl: true })
  } catch {
    // A phone may take files only.
    if (isWanted()) playOnPage(url)
    return
  }
  if (!isWanted()) return
  await audio.play(asset)
  // Not awaited: Android never answers.
  void audio.loop(asset).catch(complain)
}

function playOnPage(url: string) {
  const element = new Audio(url)
  element.loop = true
  element.volume = VOLUME
  end = () => {
    element.pause()
    element.removeAttribute('src')
  }
  // Not awaited: it may take as long as the network likes, and the person may want silence before.
  element.play().catch(complain)
}

/** The one track in the background, over and over, until it is stopped or another one is wanted. */
export const playVibeMusic = async (url: string): Promise<void> => {
  if (url) await change(isWanted => (isNative() ? playOnPhone(url, isWanted) : playOnPage(url)))
}
export const stopVibeMusic = (): Promise<void> => change()
