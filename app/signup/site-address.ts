import { apiBase } from '../signin/request.ts'

/** A page of the public web site that belongs to the backend this app talks to. */
export function siteAddress(path: string, base = apiBase()): string {
  // On a developer's machine both run side by side.
  const beside = base.replace(':8000', ':8080')
  if (!URL.canParse(beside)) return beside + path
  const site = new URL(beside)
  if (!site.hostname.startsWith('api.')) return beside + path
  site.hostname = site.hostname.slice('api.'.length)
  return site.origin + path
}
