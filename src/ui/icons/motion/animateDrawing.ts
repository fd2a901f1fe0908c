import { duration, type Move } from './moves.ts'
import { readPath, type Shape } from './readPath.ts'

/** How a drawing moves, and which of its strokes do: without numbers all, and those that nobody names stay. */
export type Motion = [move: Move, ...strokes: number[]]

const fixed = <Value>(value: Value) => ({ a: 0, k: value })
const ease = { o: { x: [0.3], y: [0] }, i: { x: [0.3], y: [1] } }

function keyframes({ values, start }: Move) {
  const step = (duration - start) / (values.length - 1)
  return { a: 1, k: values.map((s, index) => ({ t: start + index * step, s, ...ease })) }
}

function transform(move?: Move) {
  const around = move?.around ?? [0, 0]
  const place = {
    ty: 'tr',
    a: fixed(around),
    p: fixed(around),
    s: fixed([100, 100]),
    r: fixed(0),
    o: fixed(100),
  }
  if (!move || move.property === 'e') return place
  if (move.property !== 'p') return { ...place, [move.property]: keyframes(move) }
  const values = move.values.map(([right = 0, down = 0]) => [around[0] + right, around[1] + down])
  return { ...place, p: keyframes({ ...move, values }) }
}

const group = (shapes: Shape[], move?: Move) => ({
  ty: 'gr',
  it: [
    ...shapes.map((shape) => ({ ty: 'sh', ks: fixed(shape) })),
    ...(move?.property === 'e' ? [{ ty: 'tm', s: fixed(0), e: keyframes(move), o: fixed(0), m: 1 }] : []),
    // Its colour comes from the stylesheet.
    { ty: 'st', c: fixed([0, 0, 0]), o: fixed(100), w: fixed(1.5), lc: 2, lj: 2 },
    transform(move),
  ],
})

/** A still drawing as a vector animation that ends in that drawing. */
export function animateDrawing(path: string, motions: Motion[]) {
  const shapes = readPath(path)
  const moving = motions.map(([move, ...strokes]) =>
    group(strokes.length > 0 ? shapes.filter((_, index) => strokes.includes(index)) : shapes, move),
  )
  const named = motions.flatMap(([, ...strokes]) =>
    strokes.length > 0 ? strokes : shapes.map((_, index) => index),
  )
  const resting = shapes.filter((_, index) => !named.includes(index))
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
