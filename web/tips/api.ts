/** Goes through the shared helper where the page has it, which keeps it for later without a network. */
export const sendDismissedTip = (tip_key: string) =>
  window.ApiUtils?.post('/api/education/dismiss', { tip_key })
