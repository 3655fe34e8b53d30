import type { SessionEnd } from '../session/end-session.ts'

/** Filled by the calls once they are loaded: before that, there is nothing to end. */
const callsEnd: SessionEnd = {}
export default callsEnd
