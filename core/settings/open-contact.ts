import type { UserSettings } from '../records/settings.ts'

type Contact = Pick<UserSettings, 'message_privacy' | 'explorer_call_policy'>

/** Whether anybody may write to somebody and call them. One switch stands for both settings. */
export const isOpenContact = ({ message_privacy, explorer_call_policy }: Contact): boolean =>
  message_privacy === 'everyone' && explorer_call_policy === 'everyone'

export function openContact(on: boolean): Contact {
  const who = on ? 'everyone' : 'matches_only'
  return { message_privacy: who, explorer_call_policy: who }
}
