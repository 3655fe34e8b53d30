import type { GameLanguage, GameTexts } from '#core/globals/games.ts'

const isLanguage = (code: unknown): code is GameLanguage => code === 'en' || code === 'vi'

function stored(key: string): GameLanguage {
  try {
    const code = localStorage.getItem(key)
    return isLanguage(code) ? code : 'en'
  } catch {
    return 'en'
  }
}

/**
 * The texts of a game in its languages, and the one that this device has chosen. Elements name theirs in `data-i18n`,
 * or in `data-i18n-html` where it carries markup.
 */
export function languages<Content extends { ui: Record<string, string> }>(
  storageKey: string,
  data: Record<GameLanguage, Content>,
) {
  let active = stored(storageKey)
  const content = () => data[active]
  const t = (key: string) => content().ui[key] ?? ''
  const texts: GameTexts<string & keyof Content['ui']> = {
    t,
    applyStatic(root) {
      for (const part of root.querySelectorAll<HTMLElement>('[data-i18n]'))
        part.textContent = t(part.dataset.i18n!)
      for (const part of root.querySelectorAll<HTMLElement>('[data-i18n-html]'))
        part.innerHTML = t(part.dataset.i18nHtml!)
    },
    lang: () => active,
    setLang(code) {
      if (!isLanguage(code)) return
      active = code
      try {
        localStorage.setItem(storageKey, code)
      } catch {}
    },
  }
  return { texts, content }
}
