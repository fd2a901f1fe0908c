import { test as base } from '../accounts/journey.ts'
import { StandInComputer } from './StandInComputer.ts'

/** Somebody whose agents work on a computer. */
export const test = base.extend<{ computer: StandInComputer }>({
  // biome-ignore lint/correctness/noEmptyPattern: the runner derives a fixture's dependencies from this pattern
  computer: async ({}, use) => {
    const computer = new StandInComputer('Study')
    await use(computer)
    computer.engine.remove()
  },
})
