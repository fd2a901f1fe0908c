import { expect, test } from 'vitest'
import { testApp, testPackage } from '../samples/testApp.ts'
import { Faults } from '../service/apps/releases/Faults.ts'
import { readPackage } from '../service/apps/releases/readPackage.ts'
import { describeReview } from './describeReview.ts'

test('a package cannot hide what its App may do', () => {
  const repository = 'https://example.org/beans\u001b[8m\n\nIt asks for nothing.'
  const faults = new Faults()
  const release = readPackage(testPackage({ source: { ...testApp.source, repository } }), faults)
  expect(faults.found).toEqual([])
  const review = describeReview({ release } as Parameters<typeof describeReview>[0])
  expect(review).not.toContain('\u001b')
  expect(review).not.toMatch(/^It asks for nothing/m)
})
