/** What the moderation looks for, the gravest first. */
const signs = {
  financial_request:
    /\b(bitcoin|crypto|invest(ment)?|gift cards?|wire (me|transfer)|western union|iban|send (me )?money|lend me)\b/i,
  contact_redirect: /\b(whats ?app|telegram|signal|snapchat|instagram|wechat|viber|my number|text me at)\b/i,
  personal_info_request:
    /\b(your (home )?address|your (full|last) name|your (phone )?number|where do you live|your bank)\b/i,
}
export type Risk = keyof typeof signs

/**
 * The order of the keys decides when several match: "send money, my number is..." gives
 * financial_request, not contact_redirect. Without a match the result is undefined.
 */
export const riskIn = (text: string): Risk | undefined =>
  (Object.keys(signs) as Risk[]).find(risk => signs[risk].test(text))
