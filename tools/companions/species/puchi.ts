/*
 * Draws a bird at four ages, the first still in its shell. For the other three, bird takes the
 * left half of the body's outline, a shoulder, lists of feathers and the height of the eyes, which
 * also places crest and belly. Feathers are drawn upright from their own root and then turned into
 * place. The hatchling shares crest and colours but has a drawing of its own.
 */
import { fade } from '../figure/colours.ts'
import { face } from '../figure/face.ts'
import { type Figure, part, stiff } from '../figure/figure.ts'
import { both, dot, limb, mirrored, patch, placed, solid, symmetric } from '../figure/shapes.ts'

const down = '#ffe07d'
const cream = '#fffbe9'
const coral = '#ff8b73'
const orange = '#ffa63d'
const dusk = fade('#ffd45e', '#ff7f7a')

/**
 * One leg with three toes, left of the middle. y is where it leaves the body; the foot stays at
 * 470.
 */
const claws = (y: number) => limb(`M222 ${y}V470M222 470l-20 6M222 470v8M222 470l20 6`, orange, 6)

/**
 * Drawn to suit eyes at y 252, which is why bird shifts it by y - 252. A reach of 60 puts the
 * middle tip at 118 and the side tips at 130.
 */
const crest = (reach: number) =>
  both(solid(`254,178 232,${178 - reach * 0.5} 214,${178 - reach * 0.8},0.2 216,168`, coral)) +
  solid(`236,180 238,${178 - reach * 0.7} 256,${178 - reach},0.2 274,${178 - reach * 0.7} 276,180`, coral)

interface Bird {
  body: string
  /**
   * The left shoulder; the right one is taken at 512 - x.
   */
  shoulder: [x: number, y: number]
  /** From the lowest to the highest feather of a wing: how far it is turned, and its length. */
  wing: [turn: number, length: number][]
  /**
   * Turn and length as for the wing, but not mirrored: a tail that fans out to both sides has to
   * list both.
   */
  tail: [turn: number, length: number][]
  crest: number
  /** The crest is made of tail feathers too. */
  regal?: boolean
  eyes: [y: number, size: number]
}

/**
 * crest is renamed to reach, as the parameter would otherwise hide the crest function called
 * below.
 */
function bird({ body, shoulder, wing, tail, crest: reach, regal, eyes: [y, eyes] }: Bird): Figure {
  const [x, height] = shoulder
  // A turn of 0 points up and negative turns go left, so -118 points left and 28 degrees below
  // level. Later feathers lie on top of earlier ones.
  const feathers = wing.map(([turn, length]) => placed(feather(length, 30), x, height, 1, turn)).join('')
  // Tail, legs and wings come before the body, which covers their roots. A regal crest is three
  // plumes at 0.72 of their size, the upright one last so that it lies in front: a reach of 150
  // shows as 108.
  return {
    colour: down,
    drawing: [
      stiff(
        0.25,
        part('tail', 256, 420, ...tail.map(([turn, length]) => placed(plume(length), 256, 410, 1, turn))),
      ),
      both(claws(436)),
      stiff(0.5, part('armLeft', x, height, feathers)),
      stiff(0.5, part('armRight', 512 - x, height, mirrored(feathers))),
      part(
        'dangle',
        256,
        y - 70,
        regal
          ? [-42, 42, 0].map((turn) => placed(plume(reach), 256, y - 78, 0.72, turn)).join('')
          : `<g transform="translate(0 ${y - 252})">${crest(reach)}</g>`,
      ),
      solid(symmetric(body), down),
      patch(symmetric(`256,${y + 62} 210,${y + 78} 190,${y + 130} 214,436 256,446`), cream),
      part('head', 256, 360, face(256, y, { size: eyes, gap: 46, chin: 26, glow: '#c8642c', mouth: 'beak' })),
    ],
  }
}

/**
 * The tip is at -length, and the shape goes on 16 below the origin, so that no gap opens at the
 * root when it is turned.
 */
const feather = (length: number, width: number) =>
  solid(
    `${-width * 0.5},16 ${-width},${-length * 0.66} 0,${-length},0.6 ${width},${-length * 0.66} ${width * 0.5},16`,
    down,
    { fill: dusk },
  )

/** A tail feather that carries a little sun at its end. */
const plume = (length: number) =>
  solid(
    `-14,10 -26,${-length * 0.5} -35,${-length * 0.82} 0,${-length},0.8 35,${-length * 0.82} 26,${-length * 0.5} 14,10`,
    coral,
    { fill: fade('#ff7f7a', '#ffd45e') },
  ) + dot(0, -length * 0.84, 13, 15, cream)

/**
 * The jagged upper edge runs between y 364 and 394; from there the outline closes around the
 * floor.
 */
const shell =
  '120,372,0.1 156,392,0.1 188,364,0.1 222,394,0.1 256,366,0.1 290,394,0.1 324,364,0.1 356,392,0.1 392,372,0.1 372,450 310,482 202,482 140,450'

/**
 * The shell and its spots come last, so they hide the lower half of the body; that is why no legs
 * are drawn.
 */
const chickInShell: Figure = {
  colour: down,
  drawing: [
    part('dangle', 256, 206, `<g transform="translate(0 40)">${crest(44)}</g>`),
    part('armLeft', 146, 350, solid('160,320 104,330 92,366,0.3 150,376', down)),
    part('armRight', 366, 350, mirrored(solid('160,320 104,330 92,366,0.3 150,376', down))),
    solid(symmetric('256,196 176,220 136,310 140,400 256,440'), down),
    part('head', 256, 400, face(256, 300, { size: 1.4, gap: 50, chin: 24, glow: '#c8642c', mouth: 'beak' })),
    solid(shell, cream),
    dot(190, 430, 14, 11, coral, { opacity: 0.6 }) +
      dot(300, 446, 18, 13, coral, { opacity: 0.6 }) +
      dot(246, 420, 9, 7, coral, { opacity: 0.6 }),
  ],
}

export const puchi: Figure[] = [
  chickInShell,
  bird({
    crest: 60,
    eyes: [276, 1.35],
    shoulder: [160, 330],
    wing: [
      [-118, 76],
      [-96, 90],
    ],
    tail: [[82, 188]],
    body: '256,172 170,196 126,300 144,410 210,452 256,456',
  }),
  bird({
    crest: 90,
    eyes: [238, 1.22],
    shoulder: [170, 310],
    wing: [
      [-124, 110],
      [-102, 132],
      [-78, 146],
    ],
    tail: [
      [70, 206],
      [94, 200],
    ],
    body: '256,136 180,156 146,240 126,340 160,424 216,454 256,456',
  }),
  bird({
    crest: 150,
    regal: true,
    eyes: [206, 1.08],
    shoulder: [186, 310],
    wing: [
      [-118, 140],
      [-98, 166],
      [-78, 190],
      [-58, 206],
      [-38, 210],
    ],
    tail: [
      [-70, 200],
      [-88, 236],
      [-106, 200],
      [70, 200],
      [88, 236],
      [106, 200],
    ],
    body: '256,106 200,122 170,180 184,250 156,330 168,414 216,454 256,456',
  }),
]
