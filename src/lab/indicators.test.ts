import { expect, test } from 'vitest'
import { nextVariant } from './indicators.ts'

test.each([0, 1, 2, 3])('variant %i is never followed by itself', (variant) => {
  const following = [0, 0.34, 0.67, 0.999].map((random) => nextVariant(variant, random))
  expect(following).not.toContain(variant)
  expect(new Set(following).size).toBe(3)
})
