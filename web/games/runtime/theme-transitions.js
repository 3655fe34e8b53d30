// Colours change smoothly only after the first picture.
;(() => {
  const allow = () => document.documentElement.classList.add('theme-transitions')
  if (document.readyState === 'complete') allow()
  else addEventListener('load', allow, { once: true })
})()
