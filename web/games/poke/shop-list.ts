/*
 * Holds the shop's goods as a compact table and derives two lists from it. `SHOP_CATALOG` turns
 * each row into an object and keeps the order; `allAnimalList` puts the starters before it and
 * drops each emoji that has already occurred. An emoji therefore has one name and one zone there,
 * those of its first entry: White Rabbit is absent, since Rabbit comes earlier with the same
 * emoji. For what is on sale use the catalog, for looking up an animal by emoji the other list.
 */
import { type Animal, STARTERS } from './animals.ts'
import type { Zone } from './terrain.ts'

/**
 * Adds what the shop needs to an animal. Emoji and name don't identify the same thing: several
 * items may share an emoji.
 */
export interface ShopItem extends Animal {
  /** 1 to 4: see `TIERS`. */
  tier: number
  /** In coins. */
  price: number
  desc: string
}

/**
 * Looked up with `tier - 1`, so tier 1 is 'Common' and tier 4 'Legendary'. The order matters, and
 * a row with a higher tier needs another name here.
 */
export const TIERS = ['Common', 'Uncommon', 'Rare', 'Legendary']

/**
 * The positions must match the destructuring in `SHOP_CATALOG`. The compiler notices a swap of
 * text and number, but not one of tier and price, or of name and description.
 */
type Row = [emoji: string, name: string, zone: Zone, tier: number, price: number, desc: string]
/**
 * An emoji may come twice. In another zone it is a separate purchase, like the two eagles; in the
 * same zone both rows are owned together, like the two rabbits. An animal that is new here also
 * needs an entry in `ANIMAL_SOUNDS`, or it gets the stand-by set on purchase, and it changes the
 * total that the rules test expects.
 */
const rows: Row[] = [
  ['🐖', 'Pig', 'grass', 1, 50, 'Oinks its way through the field'],
  ['🐑', 'Sheep', 'grass', 1, 60, 'Baaas softly in the meadow'],
  ['🐄', 'Cow', 'grass', 1, 70, 'Moos across the pasture'],
  ['🐎', 'Horse', 'grass', 1, 90, 'Neighs and gallops freely'],
  ['🐐', 'Goat', 'grass', 1, 80, 'Mehs at everything'],
  ['🐓', 'Rooster', 'grass', 1, 55, 'Crows at the crack of dawn'],
  ['🐇', 'Rabbit', 'grass', 1, 45, 'Hops at top speed'],
  ['🦃', 'Turkey', 'grass', 1, 65, 'Gobbles loudly'],
  ['🐀', 'Rat', 'grass', 1, 40, 'Squeaks and scurries'],
  ['🦘', 'Kangaroo', 'grass', 2, 180, 'Bounces across the field'],
  ['🦙', 'Llama', 'grass', 2, 160, 'Spits with style'],
  ['🐏', 'Ram', 'grass', 2, 140, 'Charges headfirst'],
  ['🦬', 'Bison', 'grass', 2, 200, 'Thunders across the plains'],
  ['🐗', 'Boar', 'grass', 2, 150, 'Grunts through the brush'],
  ['🦡', 'Badger', 'grass', 2, 170, 'Fearless digger'],
  ['🐇', 'White Rabbit', 'grass', 2, 130, 'Albino rarity'],
  ['🦫', 'Beaver', 'grass', 2, 160, 'Builder of dams'],
  ['🐘', 'Elephant', 'grass', 3, 500, 'Trumpets majestically'],
  ['🦛', 'Hippo', 'grass', 3, 450, 'Yawns enormously'],
  ['🦏', 'Rhino', 'grass', 3, 480, 'Charges with a snort'],
  ['🦁', 'Lion', 'grass', 3, 600, 'Roars across the field'],
  ['🐯', 'Tiger', 'grass', 3, 650, 'Growls ferociously'],
  ['🐻', 'Bear', 'grass', 3, 550, 'Growls in the meadow'],
  ['🐼', 'Panda', 'grass', 3, 580, 'Chomps bamboo lazily'],
  ['🦊', 'Fox', 'grass', 3, 420, 'Yelps and yips'],
  ['🦄', 'Unicorn', 'grass', 4, 1200, 'Magical neighing wonder'],
  ['🐲', 'Ground Dragon', 'grass', 4, 1500, 'Ancient earth beast'],
  ['🦣', 'Mammoth', 'grass', 4, 1800, 'Extinct legend rises'],
  ['🦕', 'Sauropod', 'grass', 4, 2000, 'Prehistoric giant'],
  ['🦉', 'Owl', 'tree', 1, 80, 'Hoots from the branches'],
  ['🐒', 'Monkey', 'tree', 1, 90, 'Chatters in the canopy'],
  ['🐦', 'Robin', 'tree', 1, 70, 'Tweets all day long'],
  ['🦜', 'Parrot', 'tree', 1, 100, 'Squawks and mimics'],
  ['🦧', 'Orangutan', 'tree', 2, 220, 'Swings with grace'],
  ['🐆', 'Leopard', 'tree', 2, 260, 'Lurks in the canopy'],
  ['🐍', 'Snake', 'tree', 2, 200, 'Hisses from the branches'],
  ['🦎', 'Gecko', 'tree', 2, 180, 'Clicks up the bark'],
  ['🦅', 'Harpy Eagle', 'tree', 3, 400, 'Screech from the treetop'],
  ['🐊', 'Crocodile', 'tree', 3, 420, 'Lurks in the swamp trees'],
  ['🦩', 'Flamingo', 'sky', 1, 75, 'Floats with pink grace'],
  ['🕊️', 'Dove', 'sky', 1, 65, 'Coos peacefully above'],
  ['🦆', 'Duck', 'sky', 1, 70, 'Quacks on the wing'],
  ['🦚', 'Peacock', 'sky', 1, 95, 'Calls from the clouds'],
  ['🪶', 'Feather', 'sky', 1, 50, 'Floats on the breeze'],
  ['🦤', 'Dodo', 'sky', 2, 250, 'Somehow still flies!'],
  ['🪽', 'Wing', 'sky', 2, 200, 'Pure sky spirit'],
  ['🦢', 'Swan', 'sky', 2, 220, 'Trumpets overhead'],
  ['🦅', 'Bald Eagle', 'sky', 3, 500, 'Screams from the heavens'],
  ['🦇', 'Bat', 'sky', 3, 380, 'Clicks echolocation'],
  ['🐉', 'Dragon', 'sky', 4, 2500, 'Roars fire across the sky'],
  ['🦖', 'Pterosaur', 'sky', 4, 2000, 'Ancient flyer reborn'],
]

/** In the order in which the shop shows them. */
export const SHOP_CATALOG: readonly ShopItem[] = rows.map(([emoji, name, zone, tier, price, desc]) => ({
  emoji,
  name,
  zone,
  tier,
  price,
  desc,
}))

/** Every animal that the game knows, each once, under the first name that it has. */
export const allAnimalList: readonly Animal[] = [...STARTERS, ...SHOP_CATALOG].filter(
  ({ emoji }, n, all) => all.findIndex(other => other.emoji === emoji) === n,
)
