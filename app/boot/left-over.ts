import { tellLooks } from '../chat/message/looks.ts'
import { ownSending } from '../chat/sending/outgoing.ts'
import { goOnCalling } from '../dates/help.ts'
import { repeatCompletion } from '../onboarding/saving.ts'
import { sendDecisions } from '../person/decisions.ts'

/** Tells the backend what an earlier run of the app, or a time without a network, has left. */
export function tellLeftOver(isStart: boolean) {
  goOnCalling()
  // Whatever chat it was written in: nobody has to open that again.
  ownSending()
  sendDecisions()
  tellLooks()
  if (isStart) void repeatCompletion()
}
