// Runs before the first paint: the theme that the person chose elsewhere, as a class of the root element.
;(() => {
  let theme = 'light'
  try {
    theme = localStorage.getItem('theme')
    if (theme === 'system') theme = matchMedia('(prefers-color-scheme: dark)').matches ? 'dark' : 'light'
  } catch {}
  document.documentElement.classList.add(theme === 'dark' ? 'dark' : 'light')
})()
