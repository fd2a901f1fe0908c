import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Turns } from './Turns.ts'

let frames: FrameRequestCallback[]
let now: number

beforeEach(() => {
  vi.useFakeTimers()
  frames = []
  now = 0
  vi.stubGlobal('performance', { now: () => now })
  vi.stubGlobal('requestAnimationFrame', (frame: FrameRequestCallback) => frames.push(frame))
})

afterEach(() => void vi.useRealTimers())

function showFrame() {
  for (const frame of frames.splice(0)) frame(now)
  vi.runAllTimers()
}

/** Ten cards, each of which takes two steps of 5 ms. */
function drawCards(isUrgent: boolean) {
  const steps: string[] = []
  const step = (name: string) => () => {
    now += 5
    steps.push(name)
  }
  const turns = new Turns(() =>
    steps.length < 20 ? { isUrgent, steps: [step('read'), step('draw')] } : undefined,
  )
  turns.start()
  return { turns, steps }
}

test.each([
  { isUrgent: false, cards: 1 },
  { isUrgent: true, cards: 4 },
])(
  'between two frames $cards cards are drawn, and none by half (urgent: $isUrgent)',
  ({ isUrgent, cards }) => {
    const { turns, steps } = drawCards(isUrgent)
    vi.runAllTimers()
    turns.start()
    vi.runAllTimers()
    expect(steps).toHaveLength(2 * cards)
    showFrame()
    expect(steps).toHaveLength(4 * cards)
  },
)

test('all work gets done, each step in a task of its own', () => {
  const { steps } = drawCards(true)
  vi.advanceTimersToNextTimer()
  expect(steps).toEqual(['read'])
  for (let frame = 0; frame < 5; frame++) showFrame()
  expect(steps.join()).toBe(Array(10).fill('read,draw').join())
})

test('a list that is gone draws no more, and one that is back goes on', () => {
  const { turns, steps } = drawCards(false)
  turns.stop()
  vi.runAllTimers()
  expect(steps).toEqual([])
  turns.start()
  vi.runAllTimers()
  expect(steps).toEqual(['read', 'draw'])
})

test('a list that goes in the middle of a step is not drawn on', () => {
  const step = vi.fn(() => {
    now += 5
    turns.stop()
  })
  const turns = new Turns(() => (now < 50 ? { isUrgent: true, steps: [step, step] } : undefined))
  turns.start()
  vi.runAllTimers()
  expect(step).toHaveBeenCalledOnce()
})
