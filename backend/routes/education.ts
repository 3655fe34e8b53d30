/*
 * Picks the advice shown beside a chat and remembers which tips a person has dismissed. The advice
 * is worked out anew for each request from what the other person has written, so it follows the
 * conversation without being stored. Dismissed tips are kept on the person.
 */
import type { ChatRiskContext } from '#core/records/chat.ts'
import { routes } from '../kit.ts'
import { isMatch } from '../service/likes.ts'
import { talkOf } from '../service/messages.ts'
import { riskIn } from '../service/risk.ts'

/** Advice by what the other person has written, and by how well the two know each other. */
const advice = {
  financial_request: {
    risk_level: 'high',
    banner_text: 'This person has asked for money or spoken of investments. Never send either.',
    show_persistent: true,
  },
  contact_redirect: {
    risk_level: 'elevated',
    banner_text: 'This person wants to go on somewhere else. Stay here until you have met.',
  },
  personal_info_request: {
    risk_level: 'elevated',
    banner_text: 'This person asks for private things. Your address and your number can wait.',
  },
  new: {
    risk_level: 'moderate',
    banner_text: 'You have not met yet. Keep your address and your money to yourself.',
  },
} satisfies Record<string, ChatRiskContext>

export default routes(on => {
  on.get('/api/education/dismissed-tips', ({ me }) => ({ tip_keys: me.tips }))

  on.get('/api/education/chat-context/:user', ({ world, me, params }): ChatRiskContext => {
    const other = world.find({ user_id: Number(params.user) })
    // The caller's own messages raise no warning. An unknown user leaves the list empty and ends
    // in low risk, not in a 404.
    const said = other ? talkOf(world, me, other).filter(({ from }) => from === other) : []
    const risks = new Set(said.map(({ content }) => riskIn(content)))
    // The order is the precedence: somebody who has asked both for money and to go on elsewhere
    // gets the financial advice, as one banner is returned.
    for (const risk of ['financial_request', 'contact_redirect', 'personal_info_request'] as const)
      if (risks.has(risk)) return advice[risk]
    // The general advice needs at least one message from somebody who is not a match; silence or a
    // match gives low risk.
    return said.length && other && !isMatch(world, me, other) ? advice.new : { risk_level: 'low' }
  })

  on.post('/api/education/dismiss', { tip_key: 'text' }, ({ me, body }) => {
    // Dismissing a tip twice keeps a single entry.
    if (!me.tips.includes(body.tip_key)) me.tips.push(body.tip_key)
  })
})
