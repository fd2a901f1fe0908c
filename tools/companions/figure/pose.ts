/** How a creature holds itself. Lengths are those of the drawing, angles are degrees, and 0 is at rest. */
export interface Pose {
  /** Off the ground: 1 is as high as the picture has room. */
  hop: number
  /** Above 0 it is pressed together, below 0 it is stretched; it keeps its mass. */
  squash: number
  lean: number
  shift: number
  head: number
  nod: number
  /** Outwards, the left and the right one. */
  ears: [number, number]
  arms: [number, number]
  tail: number
  dangle: number
  /** 1 is open, 0 shut. */
  lids: number
  /** Shut eyes are bows that laugh, not lines that sleep. */
  laughing: boolean
  look: [number, number]
  mouth: number
  /** 1 smiles, -1 sulks. */
  smile: number
  anger: number
  blush: number
}

export const rest: Pose = {
  hop: 0,
  squash: 0,
  lean: 0,
  shift: 0,
  head: 0,
  nod: 0,
  ears: [0, 0],
  arms: [0, 0],
  tail: 0,
  dangle: 0,
  lids: 1,
  laughing: false,
  look: [0, 0],
  mouth: 0,
  smile: 1,
  anger: 0,
  blush: 0,
}
