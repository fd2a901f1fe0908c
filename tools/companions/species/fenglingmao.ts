/*
 * Generates four forms of one cat from a table of measures. The function cat derives the chin from
 * the height and hangs everything else on it: the body reaches down from there to the floor, the
 * head is shifted to it and the collar lies just below. The head is drawn once at a fixed place
 * and then moved and scaled, so its coordinates hold for all forms. Tail paths are absolute, and
 * each chime has to be placed to match its tail.
 */
import { face } from '../figure/face.ts'
import { type Figure, move, part, stiff } from '../figure/figure.ts'
import { ball, both, dot, limb, line, mirrored, patch, placed, solid, symmetric } from '../figure/shapes.ts'

const white = '#fbf3ee'
const glass = '#6fd3cf'
const cord = '#f0605f'
const brass = '#ffcf5a'

interface Cat {
  /**
   * Scale of the head, which shrinks from 1.12 to 0.86 as the body gets taller.
   */
  head: number
  /** From the floor to the chin. */
  height: number
  /**
   * Half the width of the body near the floor: 92 puts its left edge at 164.
   */
  hem: number
  ear: number
  /** The path of the tail, and where its chime hangs. */
  tail: string
  /**
   * In all four forms this is 4 above the end of the tail path, so change the two together.
   */
  chime: [x: number, y: number]
  /**
   * Left out for a single tail; 2 adds a mirrored copy.
   */
  tails?: 2
  /**
   * Number of bells: 1 gives a round bell with a slit, more give a row of tubes.
   */
  collar: number
}

/**
 * With two tails both get the lower factor 0.25 instead of 0.7. Only the right chime is a dangle
 * part of its own; the left one simply goes along with its tail.
 */
function cat({ head, height, hem, ear, tail, chime, tails, collar }: Cat): Figure {
  // Larger heights move the chin up: 128 gives 350 and 214 gives 264. The head is drawn for a chin
  // near 308, hence the shift by chin - 308.
  const chin = 478 - height
  const hanging = [limb(tail, white, 26), part('dangle', chime[0], chime[1], windChime(...chime))]
  return {
    colour: white,
    drawing: [
      stiff(tails ? 0.25 : 0.7, part('tail', 320, 450, ...hanging)),
      tails ? stiff(0.25, part('tail', 192, 450, mirrored(limb(tail, white, 26) + windChime(...chime)))) : '',
      solid(
        symmetric(
          `256,${chin - 20} 208,${chin + 8} ${256 - hem * 0.84},410 ${256 - hem},462,0.5 206,477 256,479`,
        ),
        white,
      ),
      patch(symmetric(`256,458 200,456 ${261 - hem},444,0.3 ${259 - hem},460,0.4 206,472 256,474`), glass),
      both(solid('216,412 192,454 200,480 244,480 248,430', white)),
      part('head', 256, chin, move(0, chin - 308, head, ...headOf(ear))),
      bells(chin + 8, collar),
    ],
  }
}

const headOf = (ear: number) => [
  part('earLeft', 182, 170, earOf(ear)),
  part('earRight', 330, 170, mirrored(earOf(ear))),
  solid(symmetric('256,126 182,144 134,208 106,258,0.35 150,274,0.7 200,308 256,314'), white),
  patch(symmetric('256,130 200,139 216,176 244,192,0.3 256,176'), glass),
  face(256, 232, { size: 1.26, gap: 50, chin: 32, cheeks: 54, glow: '#2f9c9c' }),
  dot(256, 261, 9, 6, cord),
]

/**
 * The height lifts only the tip. At 44 the tip is at y 128 and that of the glass patch at 148,
 * always 20 lower.
 */
const earOf = (height: number) =>
  solid(`138,222 128,${172 - height},0.3 224,142`, white) +
  patch(`152,196 144,${192 - height},0.3 198,156`, glass)

/** A dome of glass whose paper strip swings in the wind. */
const windChime = (x: number, y: number) =>
  placed(
    line('M0 -4V18', cord, 5) +
      line('M0 60V96', cord, 4) +
      solid('M-14 92h28v46h-28z', '#fff0c9', { rim: 5 }) +
      line('M-5 104v22M5 100v16', cord, 4) +
      solid('0,14 -30,28 -40,68,0.3 -26,74,0.5 0,76 26,74,0.5 40,68,0.3 30,28', glass) +
      dot(-14, 36, 8, 12, '#ffffff', { opacity: 0.75 }) +
      line('M-31 58q31 11 62 0', cord, 5),
    x,
    y,
  )

/** A collar with one bell, or with a whole row of little tubes. */
const bells = (y: number, count: number) =>
  line(`M200 ${y - 6}q56 32 112 0`, cord, 14) +
  (count === 1
    ? ball(256, y + 24, 19, 19, brass, { rim: 5 }) + line(`M247 ${y + 28}h18`, '#8a5a2c', 5)
    : Array.from({ length: count }, (_, index) => {
        // Centres the row on 0: three bells get -1, 0 and 1.
        const side = index - (count - 1) / 2
        // Half the tube's length, 30 in the middle and 23 beside it. It stays above 0 for up to
        // nine bells.
        const length = 30 - Math.abs(side) * 7
        // Adding the length to the centre fixes the upper ends, at y + 16 in the middle and 4
        // higher for each step outwards, so the tubes follow the sag of the cord.
        return ball(256 + side * 22, y + 16 + length - Math.abs(side) * 4, 9, length, brass, { rim: 5 })
      }).join(''))

export const fenglingmao: Figure[] = [
  cat({
    head: 1.12,
    height: 128,
    hem: 92,
    ear: 44,
    tail: 'M310 452C396 470 440 420 420 350C414 318 446 310 454 330',
    chime: [454, 326],
    collar: 1,
  }),
  cat({
    head: 1,
    height: 154,
    hem: 94,
    ear: 62,
    tail: 'M310 452C410 474 440 400 424 330C416 286 456 274 462 310',
    chime: [462, 306],
    collar: 1,
  }),
  cat({
    head: 0.9,
    height: 184,
    hem: 100,
    ear: 78,
    tail: 'M310 452C420 470 420 340 410 260C404 200 466 190 470 240',
    chime: [470, 236],
    collar: 3,
  }),
  cat({
    head: 0.86,
    height: 214,
    hem: 116,
    ear: 92,
    tail: 'M310 452C440 470 420 320 406 230C396 150 464 140 468 200',
    chime: [468, 196],
    tails: 2,
    collar: 5,
  }),
]
