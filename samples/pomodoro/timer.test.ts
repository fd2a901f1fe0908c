import { expect, test } from 'vitest'
import { changeLength, leftAt, newTimer, next, type Timer, toggle } from './view/timer.ts'

test('a long break follows the fourth round, and skipped work is none', () => {
  const phases: string[] = []
  let timer: Timer = next(newTimer, false)
  for (let count = 0; count < 9; count++) {
    phases.push(timer.phase)
    timer = next(timer, true)
  }
  expect(phases.join(' ')).toBe('break focus break focus break focus break focus rest')
  expect(timer).toMatchObject({ phase: 'focus', rounds: 0 })
})

test('a pause keeps what is left, and a new length begins anew', () => {
  const running = toggle(newTimer, 1000)
  expect(leftAt(running, 61_000)).toBe(24 * 60_000)
  const paused = toggle(running, 61_000)
  expect(leftAt(paused, 999_000)).toBe(24 * 60_000)
  expect(leftAt(toggle(paused, 999_000), 999_000)).toBe(24 * 60_000)
  expect(leftAt(changeLength(paused, 1), 0)).toBe(30 * 60_000)
})
