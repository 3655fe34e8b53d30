import type { SessionEnd } from '../session/end-session.ts'
import { removeTokens } from './device-tokens.ts'

export default { leave: removeTokens } satisfies SessionEnd
