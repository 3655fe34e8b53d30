// Runs before the first paint: the saved theme, or the system's where the person chose "system".
;(() => {
  try {
    const saved = localStorage.getItem('theme') || 'light'
    const dark =
      saved === 'dark' || (saved === 'system' && matchMedia('(prefers-color-scheme: dark)').matches)
    document.documentElement.classList.toggle('dark', dark)
  } catch {}
})()
