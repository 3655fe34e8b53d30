/*
 * Starts the game if both shared globals exist; otherwise marks the loading hint as failed.
 */
import '../kit/page.css'
import './style.css'
import { byId } from '../kit/dom.ts'
import { beginGame } from './game.ts'

if (window.MultiplayerCore && window.GameAudio) {
  beginGame()
  byId('loadingHint').remove()
} else byId('loadingHint').classList.add('failed')
