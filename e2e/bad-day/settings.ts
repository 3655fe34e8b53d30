/*
 * Flips a randomly picked notification switch and checks that screen and backend agree on it.
 * `chosen` gathers the last choice per phone and switch, which `holds` reads back after opening
 * the settings afresh.
 */
import type { UserSettings } from '#core/records/settings.ts'
import { expect } from '../kit/fixtures.ts'
import type { Phone } from './kit/phone.ts'
import type { NewStep } from './kit/step.ts'

const SWITCHES = { Likes: 'notify_likes', Gifts: 'notify_gifts', Messages: 'message_notifications' } as const
type Name = keyof typeof SWITCHES

/** A switch shows what the backend has, and that is what its owner chose last. */
export const settings: NewStep = ({ local, random }) => {
  const chosen = new Map<Phone, Partial<Record<Name, boolean>>>()
  const has = async ({ owner }: Phone, name: Name) =>
    (await local.patch<{ settings: UserSettings }>(`/local/people/${owner}`, {})).settings[SWITCHES[name]]
  const control = ({ page }: Phone, name: Name) => page.getByRole('switch', { name, exact: true })
  return {
    asks: ['PUT', '/api/profile/settings/me'],
    async live(who, befall) {
      const name = random.oneOf(Object.keys(SWITCHES) as Name[])
      // The opposite of what the backend has, so each run is a real change: a switch that is on
      // gets turned off.
      const on = !(await has(who, name))
      // Earlier choices for other switches are kept; a second one for the same switch replaces the
      // first.
      chosen.set(who, { ...chosen.get(who), [name]: on })
      await who.open('/#/settings')
      // Waits until the screen shows the old state, or the click could land before the settings
      // are read.
      await expect(control(who, name)).toBeChecked({ checked: !on })
      const { page } = who
      await befall(() => control(who, name).click())
      if (who.page !== page) await who.open('/#/settings')
      await who.insist(
        () => control(who, name).setChecked(on),
        async () => (await has(who, name)) === on && (await control(who, name).isChecked()) === on,
      )
    },
    async holds() {
      for (const [who, choices] of chosen) {
        await who.open('/#/settings')
        for (const [name, on] of Object.entries(choices) as [Name, boolean][]) {
          await expect(control(who, name), `${name} of ${who.owner}`).toBeChecked({ checked: on })
          expect(await has(who, name)).toBe(on)
        }
      }
    },
  }
}
