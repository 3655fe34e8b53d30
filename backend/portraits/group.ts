import { blur, figure } from './index.ts'
import { looksOf, picker, type Sitter, sceneOf } from './looks.ts'
import { type PartySettingName, partySettings } from './party-settings.ts'
import { type SettingName, settings } from './settings.ts'
import { Backdrop } from './soft.ts'

const WIDTH = 600
const HEIGHT = 460
/** Beside a portrait's. */
const SCALE = 0.66

const places = { ...settings, ...partySettings }
export type GroupSetting = SettingName | PartySettingName

/**
 * Draws two or three people side by side, as a picture of a party. Who stands in the middle is in front. Each seed has
 * its own variant of the place.
 */
export function groupPicture(sitters: Sitter[], setting: GroupSetting, seed: number): string {
  const backdrop = new Backdrop()
  places[setting](backdrop, picker(seed))
  const step = WIDTH / (sitters.length + 0.4)
  const people = sitters.map((sitter, at) => {
    const looks = looksOf(sitter)
    const x = WIDTH / 2 + (at - (sitters.length - 1) / 2) * step
    const isMiddle = at === 1
    const place = `translate(${x.toFixed(0)} ${isMiddle ? 44 : 24}) scale(${SCALE})`
    // Each figure brings a clip of its own face.
    const drawn = figure(looks, sceneOf(sitter, looks, at + seed)).replaceAll(
      /(id="|#)face\b/g,
      `$1face${at}`,
    )
    return { isMiddle, drawn: `<g transform="${place}">${drawn}</g>` }
  })
  people.sort((a, b) => Number(a.isMiddle) - Number(b.isMiddle))
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${WIDTH} ${HEIGHT}" width="${WIDTH}" height="${HEIGHT}">
<defs>${blur('fuzz', 5, 10)}${blur('blush', 8, 40)}</defs>${backdrop.image()}${people.map(({ drawn }) => drawn).join('')}</svg>`
}
