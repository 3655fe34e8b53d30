import type { ResumeAction } from '#core/globals/gates.ts'
import { goTo } from '../navigation/go-to.ts'

/** Leaves for a requirement's page, which sends the user back here; there the interrupted action can go on. */
export function leaveFor(route: string, resumeAction: ResumeAction | null) {
  const { pathname, search, hash } = location
  const resume = resumeAction ? `${search ? '&' : '?'}resumeAction=${encodeURIComponent(resumeAction)}` : ''
  const back = encodeURIComponent(pathname + search + resume + hash)
  goTo(`${route}${route.includes('?') ? '&' : '?'}returnTo=${back}`)
}

/** Takes the action to resume out of the page's address, so that a reload doesn't run it again. */
export function takeResumeAction(): string | null {
  const query = new URLSearchParams(location.search)
  const action = query.get('resumeAction')
  if (!action) return null
  query.delete('resumeAction')
  const rest = query.toString()
  history.replaceState(history.state, '', location.pathname + (rest && `?${rest}`) + location.hash)
  return action
}
