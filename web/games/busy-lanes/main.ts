import '../kit/page.css'
import './style.css'
import { byId } from '../kit/dom.ts'
import { beginGame } from './game.ts'
import { makeStage, type Stage } from './scene/stage.ts'

/** Nothing without a 3D surface: old devices have none, and some browsers switch it off. */
function openStage(): Stage | undefined {
  try {
    return makeStage(byId<HTMLCanvasElement>('scene'))
  } catch (error) {
    console.error(error)
    byId('loadingHint').querySelector('.failure')!.textContent =
      'This game needs 3D graphics, which this browser doesn’t show.'
  }
}

const stage = window.MultiplayerCore && window.GameAudio && openStage()
if (stage) {
  beginGame(stage)
  byId('loadingHint').remove()
} else byId('loadingHint').classList.add('failed')
