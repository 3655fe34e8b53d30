/**
 * Holds the figures of each weapon in one table, from which fireVolley and what it starts take
 * blast, damage and kind. WEAPON_ORDER lists the same ids, and isWeapon checks unknown values
 * against that list, so a new weapon must be added to both.
 */
export type WeaponId = 'shell' | 'bigbomb' | 'cluster' | 'roller'

interface Weapon {
  name: string
  /** For a match. */
  stock: number
  /** Radius of what it carves out. */
  blastR: number
  dmg: number
  kind: 'normal' | 'cluster' | 'roller'
  /** It falls faster. */
  heavy?: boolean
  /**
   * Each one explodes with the full blastR and dmg; left out, it counts as 0.
   */
  bomblets?: number
  colour: string
}

export const WEAPONS: Readonly<Record<WeaponId, Weapon>> = {
  shell: {
    name: 'Shell',
    stock: Number.POSITIVE_INFINITY,
    blastR: 34,
    dmg: 46,
    kind: 'normal',
    colour: '#facc15',
  },
  bigbomb: {
    name: 'Big Bomb',
    stock: 2,
    blastR: 62,
    dmg: 78,
    kind: 'normal',
    heavy: true,
    colour: '#f97316',
  },
  cluster: {
    name: 'Cluster',
    stock: 2,
    blastR: 22,
    dmg: 27,
    kind: 'cluster',
    bomblets: 5,
    colour: '#a3e635',
  },
  roller: { name: 'Roller', stock: 2, blastR: 40, dmg: 56, kind: 'roller', colour: '#22d3ee' },
}
export const WEAPON_ORDER: readonly WeaponId[] = ['shell', 'bigbomb', 'cluster', 'roller']

export const isWeapon = (id: unknown): id is WeaponId => WEAPON_ORDER.includes(id as WeaponId)

export const gravityFactor = (id: WeaponId) => (WEAPONS[id].heavy ? 1.18 : 1)
