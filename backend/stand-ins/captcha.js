// Takes the captcha service's place on a page: the same calls, without puzzles. What each challenge does is
// asked of the local backend; `POST /local/captcha` sets it.
;(() => {
  // The browser sets currentScript only while the script first runs, so the address is read here
  // and not inside a callback.
  const home = new URL(document.currentScript.src).origin
  const running = new Map()
  let count = 0

  async function run(id) {
    const { place, options } = running.get(id)
    const now = {}
    // A fresh object marks this run. A later run puts in its own and remove() deletes the entry,
    // so isOver() tells an outdated run to stop after its waits.
    running.set(id, { place, options, now })
    const isOver = () => running.get(id)?.now !== now
    const say = text => options.appearance !== 'interaction-only' && place.replaceChildren(box(text))
    say('Checking …')
    const reply = await fetch(`${home}/local/captcha`).catch(() => undefined)
    const mode = reply?.ok ? (await reply.json()).mode : 'fail'
    // In silent mode no callback is called and the widget stays at its checking text.
    if (isOver() || mode === 'silent') return
    if (mode === 'fail') {
      say('The check failed')
      return options['error-callback']?.()
    }
    const pass = () => {
      say('Checked')
      options.callback?.(`local-${crypto.getRandomValues(new Uint32Array(2)).join('-')}`)
    }
    if (mode === 'pass') return pass()
    ask(place, options, pass)
  }

  /** The service's own size. */
  function box(text) {
    const made = document.createElement('div')
    made.textContent = text
    made.style.cssText =
      'display:flex;align-items:center;box-sizing:border-box;width:300px;height:65px;padding:0 16px;border:1px solid #8888'
    return made
  }

  // Passing waits for the tick here; the page's callbacks before and after let it make room for
  // the box.
  function ask(place, options, pass) {
    options['before-interactive-callback']?.()
    const label = document.createElement('label')
    const tick = document.createElement('input')
    tick.type = 'checkbox'
    label.style.cssText = 'display:flex;align-items:center;gap:12px;min-height:64px;padding:0 16px'
    tick.style.cssText = 'width:24px;height:24px'
    label.append(tick, 'I am a person')
    place.replaceChildren(label)
    tick.addEventListener('change', () => {
      // A second change would call pass again and hand out another token.
      tick.disabled = true
      options['after-interactive-callback']?.()
      pass()
    })
  }

  window.turnstile = {
    render(place, options) {
      const id = `local-${++count}`
      running.set(id, { place: typeof place === 'string' ? document.querySelector(place) : place, options })
      void run(id)
      return id
    },
    // Without an id the newest widget is meant: after local-1 and local-2, that is local-2.
    // Running local-1 again keeps its place in the map.
    reset(id = [...running.keys()].at(-1)) {
      running.get(id)?.place.replaceChildren()
      if (running.has(id)) void run(id)
    },
    remove(id) {
      running.get(id)?.place.replaceChildren()
      running.delete(id)
    },
  }
})()
