import { duration, type Move } from './moves.ts'
import { parsePath, type Shape } from './parsePath.ts'

/** A move and the indexes of the strokes that it animates: all if none are given. Other strokes stay still. */
export type Motion = [move: Move, ...strokes: number[]]

/** Returns a vector animation that ends in the given still drawing. */
export function animateDrawing(path: string, motions: Motion[]) {
  const shapes = parsePath(path)
  const moving = motions.map(([move, ...strokes]) =>
    group(strokes.length > 0 ? shapes.filter((_, index) => strokes.includes(index)) : shapes, move),
  )
  const animated = motions.flatMap(([, ...strokes]) =>
    strokes.length > 0 ? strokes : shapes.map((_, index) => index),
  )
  const resting = shapes.filter((_, index) => !animated.includes(index))
  return {
    v: '5.13.0',
    fr: 60,
    ip: 0,
    op: duration + 1,
    w: 24,
    h: 24,
    assets: [],
    layers: [
      {
        ty: 4,
        ind: 1,
        ip: 0,
        op: duration + 1,
        st: 0,
        ks: transform(),
        shapes: [...moving, ...(resting.length > 0 ? [group(resting)] : [])],
      },
    ],
  }
}

export type IconAnimation = ReturnType<typeof animateDrawing>

const fixed = <Value>(value: Value) => ({ a: 0, k: value })
const ease = { o: { x: [0.3], y: [0] }, i: { x: [0.3], y: [1] } }

function keyframes({ values, start }: Move) {
  const step = (duration - start) / (values.length - 1)
  return { a: 1, k: values.map((s, index) => ({ t: start + index * step, s, ...ease })) }
}

function transform(move?: Move) {
  const origin = move?.origin ?? [0, 0]
  const still = {
    ty: 'tr',
    a: fixed(origin),
    p: fixed(origin),
    s: fixed([100, 100]),
    r: fixed(0),
    o: fixed(100),
  }
  if (!move || move.property === 'e') return still
  if (move.property !== 'p') return { ...still, [move.property]: keyframes(move) }
  const values = move.values.map(([x = 0, y = 0]) => [origin[0] + x, origin[1] + y])
  return { ...still, p: keyframes({ ...move, values }) }
}

const group = (shapes: Shape[], move?: Move) => ({
  ty: 'gr',
  it: [
    ...shapes.map((shape) => ({ ty: 'sh', ks: fixed(shape) })),
    ...(move?.property === 'e' ? [{ ty: 'tm', s: fixed(0), e: keyframes(move), o: fixed(0), m: 1 }] : []),
    // The stylesheet overrides the colour.
    { ty: 'st', c: fixed([0, 0, 0]), o: fixed(100), w: fixed(1.5), lc: 2, lj: 2 },
    transform(move),
  ],
})
