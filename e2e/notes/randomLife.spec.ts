import { expect, test } from '../accounts/journey.ts'
import { findLosses } from './findLosses.ts'
import { Life, randomLife } from './randomLife.ts'

// What happens to them ends requests and breaks connections.
test.use({ expectedErrors: [/./] })

const first = Number(process.env.FIRST_SEED ?? 1)
const count = Number(process.env.SEEDS ?? 3)
const seeds = Array.from({ length: count }, (_, index) => first + index)

for (const seed of seeds) {
  const tag = seed % 2 === 0 ? '@phone-only' : []
  test(`whatever happens to people who write, all that they wrote is there once: ${seed}`, { tag }, async ({
    page,
    visitor,
    account,
  }) => {
    await visitor.register(account)
    await page.goto('/')
    const life = new Life(page, account)
    const acts = randomLife(seed)
    for (const act of acts) await life.perform(act)
    expect(await findLosses(life), JSON.stringify(acts)).toEqual([])
  })
}
