// Runs inside the page of a game: the app's sound button presses the game's own, which is hidden under it.
;(() => {
  const button = () => document.getElementById('muteBtn') ?? document.getElementById('sndBtn')
  /** Buttons that draw their sign say it in an attribute; the others show an emoji. */
  const isMuted = ({ dataset, textContent }) =>
    dataset.muted ? dataset.muted === 'true' : textContent.trim() === '\u{1F507}'

  addEventListener('message', ({ source, origin, data }) => {
    if (source !== window.parent || origin !== location.origin || data?.type !== 'mute-toggle') return
    const own = button()
    if (own && isMuted(own) !== !!data.muted) own.click()
  })
  const own = button()
  if (own) window.parent.postMessage({ type: 'mute-state', muted: isMuted(own) }, location.origin)
})()
