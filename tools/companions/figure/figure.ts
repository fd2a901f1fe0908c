import { gradientsIn } from './colours.ts'
import { drawFace, type Face } from './face.ts'
import { type Pose, rest } from './pose.ts'
import { floor, middle, round, turned } from './shapes.ts'

type Joint = 'head' | 'earLeft' | 'earRight' | 'armLeft' | 'armRight' | 'tail' | 'dangle'

/** What turns around a point of its own when the creature moves. */
interface Part {
  kind: 'part'
  joint: Joint
  /** The share of a turn that it makes. */
  range: number
  x: number
  y: number
  holds: Drawing[]
}

/** Something drawn around the middle of the square, moved from there and resized. */
interface Placed {
  kind: 'placed'
  x: number
  y: number
  size: number
  holds: Drawing[]
}

export type Drawing = string | Part | Placed | Face

export const part = (joint: Joint, x: number, y: number, ...holds: Drawing[]): Part => ({
  kind: 'part',
  joint,
  range: 1,
  x,
  y,
  holds,
})

/** A part that turns less than the pose asks: a wing would leave the picture where an arm just waves. */
export const stiff = (range: number, stiffened: Part): Part => ({ ...stiffened, range })

/** Moves and resizes what was drawn around the middle of the square. */
export const move = (x: number, y: number, size: number, ...holds: Drawing[]): Placed => ({
  kind: 'placed',
  x,
  y,
  size,
  holds,
})

export interface Figure {
  /** Its main colour. */
  colour: string
  /** It hovers, so it never touches the ground it would crouch on. */
  afloat?: boolean
  drawing: Drawing[]
}

const angles: Record<Joint, (pose: Pose) => number> = {
  head: (pose) => pose.head,
  earLeft: (pose) => -pose.ears[0],
  earRight: (pose) => pose.ears[1],
  armLeft: (pose) => pose.arms[0],
  armRight: (pose) => -pose.arms[1],
  tail: (pose) => pose.tail,
  dangle: (pose) => pose.dangle,
}

function drawPart(drawing: Drawing, pose: Pose): string {
  if (typeof drawing === 'string') return drawing
  if (drawing.kind === 'face') return drawFace(drawing, pose)
  const held = drawing.holds.map((each) => drawPart(each, pose)).join('')
  if (drawing.kind === 'placed')
    return `<g transform="translate(${middle + drawing.x} ${middle + drawing.y}) scale(${drawing.size}) translate(${-middle} ${-middle})">${held}</g>`
  const inside = turned(held, angles[drawing.joint](pose) * drawing.range, drawing.x, drawing.y)
  return drawing.joint === 'head' && pose.nod
    ? `<g transform="translate(0 ${round(pose.nod)})">${inside}</g>`
    : inside
}

const cheek =
  '<radialGradient id="cheek"><stop offset=".1" stop-color="#ff6f86" stop-opacity=".75"/><stop offset="1" stop-color="#ff6f86" stop-opacity="0"/></radialGradient>'

/** Where a form stands in the picture, and how large. */
export interface Place {
  x: number
  y: number
  size: number
  /** The room above for jumps. */
  air: number
}

/** The creature alone, to be placed in a picture. */
export function drawFigure({ drawing }: Figure, { x, y, size, air }: Place, pose: Pose = rest): string {
  const { hop, squash, lean, shift } = pose
  const width = round3(size * (1 + squash * 0.7))
  const height = round3(size * (1 - squash))
  const stand = `translate(${round(x + shift)} ${round(y - hop * air)}) rotate(${round(lean)}) scale(${width} ${height})`
  return `<g transform="${stand} translate(${-middle} ${-floor})">${drawing.map((held) => drawPart(held, pose)).join('')}</g>`
}

const round3 = (value: number) => Math.round(value * 1000) / 1000

export const picture = (drawing: string, width = 512, height = width) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}"><defs>${cheek}${gradientsIn(
    drawing,
  )}</defs>${drawing}</svg>`
