/*
 * Keeps a history of scans for each world, newest first, and derives severities, statuses and an
 * overall score from their findings. The history begins as five weekly rounds worked out from the
 * fixed list of checks. A new run puts its scans in front one at a time through timers, so what
 * counts as the latest changes category by category. Readers find the latest scan of a category by
 * taking its first match, which is why the order of the list matters. Marks that only serve the
 * simulation are removed before findings leave.
 */
import type {
  ScanStatus,
  SecurityFinding,
  SecurityPosture,
  SecurityScan,
  Severity,
} from '#core/records/security.ts'
import { slot } from '../kit.ts'
import type { Person, World } from '../world.ts'
import { audit } from './audit.ts'

const HOUR = 3600_000
const WEEK = 7 * 24 * HOUR

/** The worst first, with the points that each costs. */
const costs: [Severity, number][] = [
  ['critical', 30],
  ['high', 15],
  ['medium', 5],
  ['low', 1.2],
  ['info', 0],
]
/**
 * Keeps the order of the costs, which the search for the worst relies on.
 */
const severities = costs.map(([severity]) => severity)
/**
 * Walks from the worst down, so the first hit is the answer: low and high together give high. No
 * findings at all give info, which passes.
 */
const worstOf = (found: Severity[]): Severity => severities.find(each => found.includes(each)) ?? 'info'

/**
 * With gone at 2, a finding is missing from weeks 0 and 1 and present in weeks 2 to 4. Without it,
 * it is in all five.
 */
interface Sample extends SecurityFinding {
  severity: Severity
  /** In how many of the latest scans it was no longer there. */
  gone?: number
  /** The next scan won't find it any more. */
  isMended?: true
}
/**
 * The position counts: it sets the time of a scan within its round, and results are matched to
 * their check by index.
 */
const checks: [category: string, platform: string, Sample[]][] = [
  [
    'deps-python',
    'backend',
    [
      {
        severity: 'high',
        title: 'An outdated image library reads crafted files wrongly',
        detail: 'Update it to the next minor version. Nothing else has to change.',
        location: 'requirements.txt:31',
        gone: 2,
      },
    ],
  ],
  [
    'deps-node',
    'web',
    [
      {
        severity: 'medium',
        title: 'A build tool depends on a parser that can be made to run for minutes',
        detail: 'Only the build machine runs it. The fixed version asks for a newer Node.',
        location: 'package-lock.json:4180',
        isMended: true,
      },
    ],
  ],
  ['secrets', 'all', []],
  [
    'rate-limits',
    'backend',
    [
      {
        severity: 'medium',
        title: 'Address searches have no limit of their own',
        detail: 'Somebody who is signed in can use up the map service’s quota for everybody.',
        location: 'GET /api/places',
      },
    ],
  ],
  ['injection', 'backend', []],
  ['xss', 'web', []],
  [
    'headers',
    'web',
    [
      {
        severity: 'low',
        title: 'Two pages are sent without a Referrer-Policy',
        location: '/download, /press',
      },
      { severity: 'low', title: 'Strict-Transport-Security leaves subdomains out', gone: 1 },
    ],
  ],
  ['mobile-manifest', 'mobile', [{ severity: 'info', title: 'The camera text could say more about calls' }]],
]

interface Kept extends SecurityScan {
  findings: Sample[]
}
const statusOf = (severity: Severity): ScanStatus =>
  severity === 'info' ? 'pass' : ['critical', 'high'].includes(severity) ? 'fail' : 'warn'

/**
 * Derives severity, status and count from the findings, so they can't disagree. The commit is left
 * for the caller to add.
 */
function scan(
  world: World,
  [category, platform]: (typeof checks)[number],
  findings: Sample[],
  at: number,
): Kept {
  const severity = worstOf(findings.map(each => each.severity))
  return {
    scan_id: world.newId(),
    category,
    platform,
    scan_date: new Date(at).toISOString(),
    severity,
    status: statusOf(severity),
    findings_count: findings.length,
    findings,
    branch: 'main',
  }
}

/** Everything is scanned once a week, one category after the other. The newest first. */
const scansOf = slot((world): Kept[] =>
  [0, 1, 2, 3, 4].flatMap(week =>
    checks.map((check, place) => ({
      ...scan(
        world,
        check,
        check[2].filter(({ gone = 0 }) => week >= gone),
        world.now() - week * WEEK - (3 + place / 4) * HOUR,
      ),
      commit_sha: `${week}7c41e09b8d2f6a35`.repeat(3).slice(0, 40),
    })),
  ),
)
/**
 * In the order of the checks. Each one has a match, because the history starts with every category
 * and nothing is taken out of it.
 */
const latestOf = (world: World) =>
  checks.map(([name]) => scansOf(world).find(({ category }) => category === name)!)

/** What one category takes. */
const EACH = 3000
const runningOf = slot(() => ({ is: false }))

/** Scans everything anew, one category after the other. Whoever asks again meanwhile starts nothing more. */
export function startScans(world: World, by: Person) {
  const running = runningOf(world)
  // Leaves before the audit, so a repeated request isn't noted either.
  if (running.is) return
  running.is = true
  audit(world, by, 'started_security_scan')
  // Taken once, before any timer fires, so the whole run builds on the same state and carries one
  // commit.
  const before = latestOf(world)
  // With eight checks, the first result comes after 3 seconds and the last after 24.
  for (const [place, check] of checks.entries())
    world.after((place + 1) * EACH, () => {
      const findings = before[place]!.findings.filter(({ isMended }) => !isMended)
      // Has to go to the front: further back, the older scan would still be taken for the latest.
      scansOf(world).unshift({
        ...scan(world, check, findings, world.now()),
        commit_sha: before[0]!.commit_sha,
      })
      if (place === checks.length - 1) running.is = false
    })
}

const shown = ({ findings, ...scan }: Kept): SecurityScan => ({
  ...scan,
  findings: findings.map(({ gone, isMended, ...finding }) => finding),
})

/**
 * At first the latest scans hold two medium findings, one low and one info: 100 - (5 + 5 + 1.2 +
 * 0) = 88.8, with a warning. Once a run has dropped the mended one, it is 93.8. Many bad findings
 * stop at 0.
 */
export function postureOf(world: World): SecurityPosture {
  const latest = latestOf(world)
  const found = latest.flatMap(({ findings }) => findings.map(({ severity }) => severity))
  const lost = found.reduce((sum, severity) => sum + new Map(costs).get(severity)!, 0)
  const worst = worstOf(found)
  return {
    posture_score: Math.max(0, 100 - lost),
    overall_status: statusOf(worst),
    worst_severity: worst,
    total_findings: found.length,
    last_scan_at: scansOf(world)[0]!.scan_date,
    categories: latest.map(shown),
  }
}

/**
 * Leaves the findings out but keeps their count. A scan exactly at the beginning of the span is
 * included.
 */
export function scansSince(world: World, days: number): SecurityScan[] {
  const begin = world.now() - days * 24 * HOUR
  return scansOf(world)
    .filter(({ scan_date }) => Date.parse(scan_date) >= begin)
    .map(scan => ({ ...scan, findings: undefined }))
}

export function scanOf(world: World, id: string): SecurityScan | undefined {
  const scan = scansOf(world).find(({ scan_id }) => String(scan_id) === id)
  return scan && shown(scan)
}
