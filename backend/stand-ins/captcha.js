// Takes the captcha service's place on a page: the same calls, without puzzles. What each challenge does is
// asked of the local backend; `POST /local/captcha` sets it.
;(() => {
  const home = new URL(document.currentScript.src).origin
  const running = new Map()
  let count = 0

  async function run(id) {
    const { place, options } = running.get(id)
    const now = {}
    running.set(id, { place, options, now })
    const isOver = () => running.get(id)?.now !== now
    const reply = await fetch(`${home}/local/captcha`).catch(() => undefined)
    const mode = reply?.ok ? (await reply.json()).mode : 'fail'
    if (isOver() || mode === 'silent') return
    if (mode === 'fail') return options['error-callback']?.()
    const pass = () => options.callback?.(`local-${crypto.getRandomValues(new Uint32Array(2)).join('-')}`)
    if (mode === 'pass') return pass()
    ask(place, options, pass)
  }

  function ask(place, options, pass) {
    options['before-interactive-callback']?.()
    const label = document.createElement('label')
    const box = document.createElement('input')
    box.type = 'checkbox'
    label.style.cssText = 'display:flex;align-items:center;gap:12px;min-height:64px;padding:0 16px'
    box.style.cssText = 'width:24px;height:24px'
    label.append(box, 'I am a person')
    place.append(label)
    box.addEventListener('change', () => {
      box.disabled = true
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
