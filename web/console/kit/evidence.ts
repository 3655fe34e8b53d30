import type { AdminReport } from '#core/records/moderation.ts'

/**
 * What people add to a report. They write what they like there: only web addresses lead anywhere, and they show as the
 * browser reads them, so that none looks like another one.
 */
export const evidenceOf = ({
  evidence_urls,
}: Pick<AdminReport, 'evidence_urls'>): { text: string; href?: string }[] =>
  (evidence_urls ?? []).map(String).map(given => {
    const url = URL.canParse(given) ? new URL(given) : null
    if (!url || !/^https?:$/.test(url.protocol)) return { text: given }
    // `https://known.example@other.example` leads to the other one.
    url.username = ''
    url.password = ''
    return { text: url.href, href: url.href }
  })
