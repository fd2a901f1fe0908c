import { expect, test } from 'vitest'
import { findFault, shorten } from './findFault.ts'
import { randomWriting } from './randomWriting.ts'

// README.md says how to search for longer.
const first = Number(import.meta.env.VITE_FIRST_SEED ?? 1)
const count = Number(import.meta.env.VITE_SEEDS ?? 3)
const seeds = Array.from({ length: count }, (_, index) => first + index)

/** Finding the shortest example of a fault takes minutes. */
const timeout = 600_000

test.each(seeds)(
  'random writing loses no word, and can be undone and redone: %i',
  { timeout },
  async (seed) => {
    const writing = randomWriting(seed)
    const fault = await findFault(writing)
    expect(fault && { fault, shortest: JSON.stringify(await shorten(writing, fault)) }).toBeUndefined()
  },
)
