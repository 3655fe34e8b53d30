/*
 * Plays the app's sounds one by one. Effects go through `SoundUtils` and call tones through
 * `CallSoundManager`, two separate globals, so the stop button at the end addresses the call tones
 * alone.
 */
import type { Subject } from '../subject.ts'

/**
 * A function rather than a constant: the global is looked up at each press, so it may be set after
 * this module has loaded.
 */
const sounds = () => window.SoundUtils
const calls = () => window.CallSoundManager

export default {
  title: 'Sounds',
  buttons: {
    Success: () => sounds()?.playSuccess(),
    Notification: () => sounds()?.playNotification(),
    Error: () => sounds()?.playError(),
    Processing: () => sounds()?.playProcessing(),
    'Message received': () => sounds()?.playMessageReceived(),
    'Match alert': () => sounds()?.playMatchAlert(),
    'Game invite': () => sounds()?.playGameInvite(),
    'Sonic logo': () => sounds()?.playSonicLogo(),
    'Sparkle gift': () => sounds()?.playGiftSound('sparkle'),
    'Crown gift': () => sounds()?.playGiftSound('crown'),
    'Diamond gift': () => sounds()?.playGiftSound('diamond'),
    'Hamper gift': () => sounds()?.playGiftSound('hamper'),
    'Gift preview': () => sounds()?.playGiftPreviewHover(),
    // This button and the next play nothing; they change a setting on the shared `SoundUtils`.
    Mute: () => sounds()?.setMuted(true),
    Unmute: () => sounds()?.setMuted(false),
    'Incoming call': () => calls()?.playIncomingRing(),
    'Outgoing call': () => calls()?.playOutgoingRing(),
    Connected: () => calls()?.playConnected(),
    Ended: () => calls()?.playEnded(),
    Busy: () => calls()?.playBusy(),
    Declined: () => calls()?.playDeclined(),
    'Stop the call tones': () => calls()?.stopAll(),
  },
} satisfies Subject
