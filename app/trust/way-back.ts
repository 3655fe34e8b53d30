import type { LocationQuery } from 'vue-router'
import { returnPath } from '#core/session/return-path.ts'

/** The screen that sent the person here for a requirement, and takes up there what they were about to do. */
export function wayBack({ returnTo, resumeAction }: LocationQuery): string | undefined {
  const asker = returnPath(returnTo, '')
  if (!asker) return
  if (typeof resumeAction !== 'string' || !resumeAction) return asker
  return `${asker}${asker.includes('?') ? '&' : '?'}resumeAction=${encodeURIComponent(resumeAction)}`
}
