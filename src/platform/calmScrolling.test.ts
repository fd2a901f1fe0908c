import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { calmScrolling } from './calmScrolling.ts'

beforeAll(() => void vi.useFakeTimers())
afterAll(() => void vi.useRealTimers())

const area = document.body.appendChild(document.createElement('div'))

function scroll(pixels: number) {
  area.scrollTop += pixels
  area.dispatchEvent(new Event('scroll'))
}

const turn = (deltaY: number) => area.dispatchEvent(new WheelEvent('wheel', { deltaY }))

test.each([
  { who: 'does not scroll', move: () => {}, settles: 0 },
  { who: 'reads on and on', move: () => scroll(40), settles: 250 },
  { who: 'rushes down', move: () => scroll(200), settles: 2400 },
  { who: 'rushes back', move: () => scroll(-200), settles: 2400 },
  { who: 'turns the wheel at the end of a list', move: () => turn(120), settles: 2400 },
])('work that comes as somebody $who for two seconds begins after $settles ms', async ({ move, settles }) => {
  const start = performance.now()
  let settled: number | undefined
  for (let step = 0; step < 20; step++) {
    move()
    if (step === 0) void calmScrolling().then(() => (settled = performance.now() - start))
    await vi.advanceTimersByTimeAsync(100)
  }
  await vi.advanceTimersByTimeAsync(1000)
  expect(settled).toBe(settles)
})
