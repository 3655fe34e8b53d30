/*
 * Mounts the tip component against a stubbed `ApiUtils` and checks how it disappears and what it
 * offers to click. Tips with the same key share the dismissed set of `useEducationTips`, so
 * closing one must empty the others too.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import EducationTip from './EducationTip.vue'
import { useEducationTips } from './useEducationTips.ts'

it('is gone for good wherever the same tip shows, also where it can’t be closed', async () => {
  const post = vi.fn().mockResolvedValue({})
  vi.stubGlobal('ApiUtils', { post })
  // Only the second tip is mandatory: it has no button to close it, yet goes when the first is
  // closed.
  const [here, there, other] = ['parks', 'parks', 'cafes'].map((tipKey, n) =>
    mount(EducationTip, { props: { tipKey, body: 'Meet by day.', mandatory: n === 1 } }),
  )
  expect(there!.find('[aria-label="Dismiss tip"]').exists()).toBe(false)
  await here!.get('[aria-label="Dismiss tip"]').trigger('click')
  expect([here, there, other].map(tip => tip!.text().includes('Meet by day.'))).toEqual([false, false, true])
  expect(useEducationTips().isDismissed('parks')).toBe(true)
  expect(post).toHaveBeenCalledWith('/api/education/dismiss', { tip_key: 'parks' }, { now: false })
  // Somebody signs out, and the screen is still there.
  tellSessionEnded()
  // Signing out empties the shared set. The closed tip must stay away even after the screen has
  // been drawn again.
  await nextTick()
  expect(here!.text()).toBe('')
})

it('has a button for its one way on, or what the screen puts there', async () => {
  const props = { tipKey: 'sea', ctaText: 'Read more' }
  const tip = mount(EducationTip, { props })
  await tip.get('.cta').trigger('click')
  // One event, without arguments.
  expect(tip.emitted('cta')).toEqual([[]])
  const own = mount(EducationTip, { props, slots: { action: 'Swim', default: 'Warm today' } })
  expect(own.text()).toContain('Warm todaySwim')
  expect(own.find('.cta').exists()).toBe(false)
})
