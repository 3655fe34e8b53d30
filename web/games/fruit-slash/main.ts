/*
 * Loads the styles and starts the game on its page.
 */
import '../kit/page.css'
import './style.css'
import { beginGame } from './game.ts'

beginGame()
