/*
 * Builds the buttons of a running call and returns their bar with the functions that keep it up to
 * date. A press goes to the caller's actions and changes nothing here; the new look comes with the
 * next `show`. Blur is the exception: its answer comes at once and is kept on the button itself.
 */
import { element, icon } from '#web/frame/dom.ts'

export interface CallActions {
  toggleMute(): void
  toggleCamera(): void
  minimize(): void
  end(): void
}

/** A round control with its word below. */
class Control {
  readonly button: HTMLButtonElement
  private readonly picture = icon('', 'filled disc')
  private readonly word = element('span')

  /**
   * `act` runs as the button's click handler, so an action can't count on `this` being the object
   * it came from.
   */
  constructor(id: string, tooltip: string, act: () => void) {
    this.button = element('button', '', this.picture, this.word)
    const name = { id: `global-call-${id}-btn`, type: 'button', title: tooltip } as const
    Object.assign(this.button, name, { onclick: act })
  }
  /**
   * Returns the control, so that one whose look stays can be shown where it is made.
   */
  show(picture: string, word: string, isRed = false): this {
    this.picture.textContent = picture
    this.word.textContent = word
    this.button.classList.toggle('red', isRed)
    return this
  }
}

/** The bar below a running call. `toggleBlur` blurs the own preview, and tells whether it is blurred now. */
export function callControls(isVideo: boolean, does: CallActions, toggleBlur: () => boolean) {
  const mute = new Control('mute', 'Mute', does.toggleMute)
  const camera = new Control('camera', 'Camera', does.toggleCamera)
  const blur = new Control('blur', 'Blur', () => {
    // `blur` is read at the press, when it has long been assigned.
    blur.button.ariaPressed = String(toggleBlur())
  }).show('blur_on', 'Blur')
  blur.button.ariaPressed = 'false'
  const pip = new Control('minimize', 'PiP', does.minimize).show('picture_in_picture_alt', 'PiP')
  pip.button.ariaLabel = 'Minimize to PiP'
  const end = new Control('end', 'End call', does.end).show('call_end', 'End Call', true)

  // In a voice call the camera control is made but left out of the bar, so `show` can set it
  // either way.
  const ofVideo = isVideo ? [camera.button, blur.button, element('i', 'line')] : []
  return {
    bar: element('div', 'controls', mute.button, ...ofVideo, pip.button, end.button),
    show({ isMuted, isCameraOff }: { isMuted: boolean; isCameraOff: boolean }) {
      // The picture tells how things are, the word what a press does: muted gives "mic_off" with
      // "Unmute", in red.
      mute.show(isMuted ? 'mic_off' : 'mic', isMuted ? 'Unmute' : 'Mute', isMuted)
      const [picture, word] = isCameraOff ? ['videocam_off', 'Camera On'] : ['videocam', 'Camera Off']
      camera.show(picture!, word!, isCameraOff)
    },
    /** How loud the person here speaks, from 0 to 1. */
    showLevel: (level: number) => mute.button.style.setProperty('--level', String(level)),
  }
}
