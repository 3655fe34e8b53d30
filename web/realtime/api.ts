import { apiBase } from '#web/http/api-base.ts'

/** Tells the others at once that the token's person is there, not only from the first heartbeat on. */
export const sendOnline = (token: string) =>
  fetch(`${apiBase('refuse')}/api/messages/update-online-status`, {
    method: 'POST',
    credentials: 'omit',
    headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
  })
