/*
 * Joins the texts and the case of each language and puts them on `window`, where other scripts
 * reach them as `WhodunitI18n`.
 */
import { languages } from '../../kit/languages.ts'
import { theCase } from './case.ts'
import { caseEn } from './case-en.ts'
import { caseVi } from './case-vi.ts'
import { uiEn } from './ui-en.ts'
import { uiVi } from './ui-vi.ts'

/**
 * Both cases are built once, on load.
 */
const { texts, content } = languages('whodunitLang', {
  en: { case: theCase(caseEn), ui: uiEn },
  vi: { case: theCase(caseVi), ui: uiVi },
})

// `getCase` calls `content()` anew each time instead of keeping one case.
window.WhodunitI18n = { ...texts, getCase: () => content().case }
