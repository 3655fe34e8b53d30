/** The field of a hole, in units of its own. Its edge is a wall. */
export const W = 400
/**
 * y grows downwards: the tees lie near the bottom, at 540 or 560, the cups near the top.
 */
export const H = 600

export interface Place {
  x: number
  y: number
}
/**
 * `x` and `y` are the upper left corner; `w` and `h` go right and down from it.
 */
export interface Rect extends Place {
  w: number
  h: number
}
/** A wall that slides to and fro. */
export interface Gate extends Rect {
  axis: 'x' | 'y'
  /** Units to each side. */
  amp: number
  /** Seconds. */
  period: number
}
export interface Slope extends Rect {
  /** What a ball gains in each step. */
  ax: number
  /**
   * A minus sign pushes up the field, a plus sign back down: 0.12 works against a ball on its way
   * from the tee.
   */
  ay: number
}
/** Two mouths; a ball that goes in at one comes out at the other. */
export interface Portal {
  /**
   * The middles of the mouths, around which `drawPortal` draws circles of `PORTAL_R`.
   */
  x1: number
  y1: number
  x2: number
  y2: number
}
/**
 * Tee, cup, par and `botPath` are needed on every hole, even if the path is empty. Obstacles may
 * be left out, which `drawCourse` treats like an empty list.
 */
export interface Hole {
  par: number
  /** The tee. */
  start: Place
  /** Middle of the cup. */
  hole: Place
  /** Where a bot plays to before it aims at the cup. */
  botPath: readonly Place[]
  walls?: readonly Rect[]
  /**
   * One at most. It moves, so `drawCourse` leaves it out and `greenView` makes a sprite of it.
   */
  gate?: Gate
  sand?: readonly Rect[]
  ice?: readonly Rect[]
  /**
   * Each ball that a bot loses here cuts its next errors on this hole to 0.15 of what they were.
   */
  water?: readonly Rect[]
  slopes?: readonly Slope[]
  /**
   * Points with no size of their own; `drawCourse` leaves them out as well.
   */
  bumpers?: readonly Place[]
  /**
   * Going through one moves a bot on to its next waypoint, if it has one left, wherever the ball
   * comes out.
   */
  portals?: readonly Portal[]
}

const at = (x: number, y: number): Place => ({ x, y })
const box = (x: number, y: number, w: number, h: number): Rect => ({ x, y, w, h })
/**
 * Slides sideways, by the same 60 units on every hole; just place, size and period differ. On the
 * eighth hole it is 120 wide, and at its own x it fills the gap between the walls, from 140 to
 * 260.
 */
const gate = (x: number, y: number, w: number, h: number, period: number): Gate => ({
  ...box(x, y, w, h),
  axis: 'x',
  amp: 60,
  period,
})
const slope = (x: number, y: number, w: number, h: number, ax: number, ay: number): Slope => ({
  ...box(x, y, w, h),
  ax,
  ay,
})
const portal = (x1: number, y1: number, x2: number, y2: number): Portal => ({ x1, y1, x2, y2 })

/**
 * In order of play: `holeIdx` counts through this list, and a bot has finished when there is no
 * next entry. The score card and the flags get one item for each entry. The index also seeds the
 * specks and picks the murals, so a hole put in the middle changes the look of those behind it.
 * Waypoints are taken in order, then the cup. They are points to aim at and not always places to
 * stop: (0, 30) lies on the edge itself, and a resting ball within 45 units has reached it. A wall
 * that moves may need its waypoints moved too.
 */
export const HOLES: readonly Hole[] = [
  {
    par: 2,
    start: at(200, 540),
    hole: at(200, 80),
    botPath: [],
    walls: [box(140, 180, 16, 280), box(244, 180, 16, 280)],
  },
  {
    par: 3,
    start: at(80, 540),
    hole: at(320, 100),
    botPath: [at(370, 260), at(40, 180)],
    walls: [box(0, 300, 260, 16), box(200, 160, 200, 16)],
  },
  {
    par: 3,
    start: at(200, 540),
    hole: at(200, 80),
    botPath: [at(250, 270)],
    bumpers: [at(120, 380), at(280, 380), at(200, 280), at(120, 180), at(280, 180)],
  },
  {
    par: 3,
    start: at(200, 540),
    hole: at(200, 120),
    botPath: [at(350, 300), at(350, 120)],
    sand: [box(110, 160, 180, 40), box(90, 120, 40, 60), box(270, 120, 40, 60)],
  },
  {
    par: 3,
    start: at(200, 540),
    hole: at(200, 80),
    botPath: [],
    ice: [box(80, 160, 240, 280)],
    walls: [box(60, 0, 16, 120), box(324, 0, 16, 120)],
  },
  {
    par: 4,
    start: at(200, 540),
    hole: at(200, 120),
    botPath: [at(200, 400), at(200, 200)],
    water: [box(40, 200, 130, 140), box(230, 200, 130, 140)],
  },
  {
    par: 4,
    start: at(60, 540),
    hole: at(340, 80),
    botPath: [at(360, 20)],
    walls: [box(180, 60, 16, 440)],
    portals: [portal(130, 260, 260, 260)],
  },
  {
    par: 4,
    start: at(200, 540),
    hole: at(200, 80),
    botPath: [at(390, 260)],
    walls: [box(40, 260, 100, 16), box(260, 260, 100, 16)],
    gate: gate(140, 260, 120, 16, 2),
  },
  {
    par: 4,
    start: at(60, 540),
    hole: at(340, 90),
    botPath: [at(370, 450)],
    walls: [box(0, 420, 260, 16)],
    sand: [box(140, 340, 120, 60)],
    bumpers: [at(100, 240), at(300, 240)],
    slopes: [slope(180, 120, 160, 80, -0.08, 0)],
  },
  {
    par: 4,
    start: at(60, 540),
    hole: at(340, 60),
    botPath: [at(380, 430), at(30, 300)],
    walls: [box(0, 420, 280, 16), box(120, 280, 280, 16), box(0, 140, 280, 16)],
  },
  {
    par: 4,
    start: at(200, 540),
    hole: at(200, 80),
    botPath: [at(350, 360), at(270, 210), at(200, 510)],
    ice: [box(60, 120, 280, 320)],
    water: [box(40, 40, 120, 70), box(240, 40, 120, 70)],
  },
  {
    par: 4,
    start: at(60, 540),
    hole: at(340, 80),
    botPath: [at(10, 370), at(380, 30)],
    walls: [box(180, 60, 16, 480)],
    portals: [portal(120, 260, 260, 260)],
    sand: [box(260, 80, 100, 80)],
  },
  {
    par: 4,
    start: at(200, 540),
    hole: at(200, 80),
    botPath: [at(30, 390), at(40, 30)],
    // Back towards the tee.
    slopes: [slope(80, 180, 240, 200, 0, 0.12)],
    walls: [box(60, 180, 16, 200), box(324, 180, 16, 200)],
    sand: [box(120, 100, 160, 50)],
  },
  {
    par: 5,
    start: at(60, 540),
    hole: at(340, 60),
    botPath: [at(190, 310), at(0, 30)],
    walls: [box(0, 400, 120, 16), box(200, 400, 200, 16), box(120, 200, 280, 16)],
    water: [box(130, 420, 60, 80)],
    bumpers: [at(240, 310), at(340, 260)],
    gate: gate(40, 200, 80, 16, 2.2),
    sand: [box(260, 80, 100, 60)],
  },
  {
    par: 5,
    start: at(200, 540),
    hole: at(200, 60),
    botPath: [at(390, 440), at(10, 340), at(390, 60)],
    walls: [box(0, 440, 300, 16), box(100, 320, 300, 16), box(0, 200, 300, 16), box(100, 100, 200, 16)],
  },
  {
    par: 5,
    start: at(60, 540),
    hole: at(340, 60),
    botPath: [],
    ice: [box(40, 80, 320, 400)],
    bumpers: [at(130, 400), at(270, 320), at(130, 200), at(270, 130)],
    walls: [box(180, 240, 16, 130)],
  },
  {
    par: 5,
    start: at(60, 540),
    hole: at(340, 60),
    botPath: [at(40, 40)],
    walls: [box(140, 100, 16, 200), box(244, 300, 16, 200)],
    portals: [portal(100, 380, 210, 380), portal(200, 200, 310, 200)],
    water: [box(150, 310, 90, 50)],
  },
  {
    par: 5,
    start: at(60, 560),
    hole: at(340, 50),
    botPath: [at(290, 600), at(330, 530), at(310, 350)],
    walls: [box(0, 440, 260, 16), box(140, 280, 260, 16)],
    water: [box(40, 340, 80, 80)],
    sand: [box(260, 100, 100, 60)],
    ice: [box(40, 160, 100, 100)],
    bumpers: [at(200, 370), at(100, 200)],
    slopes: [slope(280, 180, 80, 80, -0.08, 0)],
    gate: gate(120, 120, 80, 16, 2.4),
    portals: [portal(320, 480, 60, 320)],
  },
]
