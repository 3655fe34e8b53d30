/** Shared modules by set, in loading order. Paths below `/js/`, without the ending. */
const base = [
  'shared/vendor/vue',
  'shared/utils/config',
  'shared/utils/auth',
  'shared/utils/navigation',
  'shared/utils/toast',
  'shared/utils/api',
  'shared/utils/profile-cache',
  'shared/utils/avatar',
  'shared/utils/dialog',
]

const game = [
  'shared/utils/config',
  'shared/utils/auth',
  'shared/utils/navigation',
  'shared/vendor/socket.io',
  'shared/utils/api',
  'shared/utils/global-socket',
  'shared/utils/multiplayer-core',
  'shared/utils/multiplayer-link',
  'shared/utils/game-audio',
  'shared/utils/game-perf',
]

export const moduleSets = {
  /** Public pages: landing, legal texts, sign-in. */
  visitor: [...base, 'shared/components/header', 'shared/components/cookie-consent-banner'],
  /** Pages for people who are signed in. */
  member: [
    ...base,
    'shared/vendor/socket.io',
    'shared/utils/global-socket',
    'shared/utils/outbox',
    'gift-cascade',
    'shared/utils/sound',
    'call-sounds',
    'shared/utils/video-call-pip',
    'shared/utils/call-manager',
    'shared/games-catalog',
    'shared/utils/feature-gates',
    'shared/components/gate-modal',
    'shared/components/header',
    'shared/components/cookie-consent-banner',
  ],
  /** Game pages load these in the head. */
  game: [...game, 'shared/utils/multiplayer-overlay'],
  /** Of a game that shows its matches by itself. */
  gameOwnMatch: game,
  /** The operator console. */
  console: [
    ...base,
    'shared/vendor/socket.io',
    'shared/utils/admin-auth',
    'shared/utils/admin-mfa',
    'shared/utils/admin-utils',
    'shared/utils/admin-pjax',
  ],
  /** The page of examples: everything that has a look or a sound of its own. */
  examples: [
    ...base,
    'shared/vendor/socket.io',
    'shared/utils/global-socket',
    'gift-cascade',
    'gift-reveal',
    'shared/utils/z-index',
    'shared/utils/sound',
    'call-sounds',
    'shared/utils/trust-tier-colors',
    'shared/utils/feature-gates',
    'shared/utils/geocode',
    'shared/utils/gifting',
    'shared/utils/tax-compliance',
    'shared/components/trust-tier-explainer',
    'shared/components/education-tip',
    'shared/components/safety-checklist',
    'shared/components/custom-select',
    'shared/components/gate-modal',
    'shared/components/verification-result-modal',
    'shared/components/profile-modal',
    'shared/components/report-modal',
    'shared/components/date-invite-modal',
    'shared/components/date-feedback-modal',
    'shared/components/party-feedback-modal',
  ],
  none: [],
} satisfies Record<string, string[]>

export type ModuleSet = keyof typeof moduleSets
