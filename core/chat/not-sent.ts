import type { Outgoing } from './sending.ts'

/** For a writer who looks elsewhere by now. An open chat shows it at the message. `name`: whom it was for. */
export const notSent = ({ isUnanswered }: Pick<Outgoing, 'isUnanswered'>, name = ''): string =>
  isUnanswered
    ? `No answer yet to your message to ${name || 'somebody'}. Your chat shows whether it has arrived.`
    : `Your message to ${name || 'somebody'} wasn't sent. Open your chat to try again.`
