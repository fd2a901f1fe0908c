/*
 * Drives a `MascotPlayer` through simulated time, which passes only with `advance`. Some tests
 * compare the numbers of successive frames, others check what remains on screen after an
 * interruption or a long gap. The last two let the player's own `pause` choose the steps. Each
 * start passes `false` for ambient faces, so no random expression disturbs the results.
 */
import { expect, test } from 'vitest'
import type { MascotFrame } from '../motion/MascotFrame.ts'
import { MascotPlayer } from './MascotPlayer.ts'
import { type MascotAnimation, mascotAnimations } from './mascotAnimations.ts'

const animations = Object.keys(mascotAnimations) as MascotAnimation[]
/**
 * One object for all frames: the player compares pointers by identity and takes this one as
 * unmoved.
 */
const pointer = { nx: 0.9, ny: 0.8 }

/**
 * Steps of 1/60 s stay below the player's limit for one frame; a single long step would be cut
 * short.
 */
function play(player: MascotPlayer, seconds: number) {
  let frame = player.advance(0, pointer)
  for (let step = 0; step < Math.round(seconds * 60); step++) frame = player.advance(1 / 60, pointer)
  return frame
}

/** All that people can see, as numbers. */
const visible = ({ bodyPath, bodyAlpha, eyes, cheeks, dots, arcs, notif }: MascotFrame) => [
  ...(bodyPath.match(/-?[\d.]+/g) ?? []).map(Number),
  bodyAlpha * 100,
  ...eyes.flatMap(({ d, matrix, alpha }) => [
    ...matrix.slice(0, 4).map((part) => part * 20),
    ...matrix.slice(4),
    ...(d.match(/-?[\d.]+/g) ?? []).map(Number),
    alpha * 100,
  ]),
  ...cheeks.flatMap(({ x, y, alpha }) => [x, y, alpha * 100]),
  ...dots.flatMap(({ x, y, r, opacity }) => [x, y, r, opacity * 100]),
  ...arcs.map(({ opacity }) => opacity * 100),
  ...(notif ? [notif.x, notif.y, notif.r] : []),
]

// `advance(0)` leaves the clock where it is, so any difference comes from `start` alone. With the
// weights in `visible`, a limit of 1.5 allows a change of 0.015 in opacity. A value that
// disappears counts as 0.
test.each(animations)('%s begins with what is on screen, whatever it interrupts', (next) => {
  for (const interrupted of animations) {
    for (const seconds of [0.1, 0.3, 1.5]) {
      const player = new MascotPlayer(() => {})
      player.start('idle', false)
      play(player, 0.5)
      player.start(interrupted, false)
      const before = visible(play(player, seconds))
      player.start(next, false)
      const after = visible(player.advance(0, pointer))
      const jump = Math.max(...before.map((value, index) => Math.abs(value - (after[index] ?? 0))))
      expect.soft(jump, `${interrupted} for ${seconds} s`).toBeLessThan(1.5)
    }
  }
})

// After 0.3 s the face has turned by 180 degrees, but the animation lasts 0.48 s and is still
// unfinished.
test('a face that was turning away comes back when another animation interrupts it', () => {
  const player = new MascotPlayer(() => {})
  player.start('handoffOut', false)
  expect(play(player, 0.3).eyes).toHaveLength(0)
  player.start('dragging', false)
  expect(play(player, 1).eyes).toHaveLength(2)
})

// The hour counts as 0.064 s, so the animation stands at about 1.06 of its 2.2 s and the badge is
// still there.
test('goes on where it was after an hour in another tab', () => {
  const player = new MascotPlayer(() => {})
  player.start('notify', false)
  expect(play(player, 1).notif).toBeDefined()
  expect(player.advance(3600).notif).toBeDefined()
  expect(play(player, 2).notif).toBeUndefined()
})

// The fourth matrix part shrinks with the lids. A blink is counted where it falls below 0.6 of its
// largest value, not for each closed frame.
test('a figure that is left alone blinks as often as before, with few frames', () => {
  const player = new MascotPlayer(() => {})
  player.start('idle', false)
  const openness: number[] = []
  let pause = 0
  for (let time = 0; time < 60; time += pause) {
    const [eye] = player.advance(pause).eyes
    openness.push(eye?.matrix[3] ?? 0)
    pause = player.pause(true)
  }
  const isClosed = openness.map((height) => height < 0.6 * Math.max(...openness))
  expect(isClosed.filter((is, index) => is && !isClosed[index - 1]).length).toBeGreaterThan(12)
  expect(openness.length).toBeLessThan(120)
})

// Frames with nearly shut eyes are passed over, but still become `last` for the next comparison.
test('the open eyes of a figure that is left alone never jump', () => {
  const player = new MascotPlayer(() => {})
  player.start('idle', false)
  let last: readonly number[] | undefined
  let pause = 0
  for (let time = 0; time < 60; time += pause) {
    const matrix = player.advance(pause).eyes[0]?.matrix ?? []
    const [, , , height = 0, x = 0, y = 0] = matrix
    if (last && height > 0.5) expect(Math.hypot(x - (last[4] ?? 0), y - (last[5] ?? 0))).toBeLessThan(2)
    last = matrix
    pause = player.pause(true)
  }
})
