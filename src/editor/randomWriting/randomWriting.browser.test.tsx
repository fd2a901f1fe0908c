/*
 * Runs random steps in a real editor for consecutive seeds, and shortens the steps of a failing
 * one before it reports them with their note.
 */
import { expect, test } from 'vitest'
import { findFault } from './findFault.ts'
import { randomWriting, type Step } from './randomWriting.ts'
import { shorten } from './shorten.ts'

// README.md says how to search for longer.
const first = Number(import.meta.env.VITE_FIRST_SEED ?? 1)
const count = Number(import.meta.env.VITE_SEEDS ?? 3)
/**
 * With a first seed of 5 and a count of 3, the seeds are 5, 6 and 7.
 */
const seeds = Array.from({ length: count }, (_, index) => first + index)

/** Finding the shortest example of a fault takes minutes. */
const timeout = 600_000

test.each(seeds)(
  'random writing loses no word, and can be undone and redone: %i',
  { timeout },
  async (seed) => {
    const { note, steps } = randomWriting(seed)
    const find = (some: Step[]) => findFault({ note, steps: some })
    const fault = await find(steps)
    const shortest = fault && JSON.stringify({ note, steps: await shorten(steps, fault, find) })
    expect(fault && { fault, shortest }).toBeUndefined()
  },
)
