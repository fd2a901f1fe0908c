import { strToU8 } from 'fflate'
import { expect, test } from 'vitest'
import { testApp, testPackage } from '../samples/testApp.ts'
import { appDocumentation } from '../service/apps/documentation/documentationRoutes.ts'
import { Faults } from '../service/apps/releases/Faults.ts'
import { readPackage } from '../service/apps/releases/readPackage.ts'
import { CAPABILITIES, workingCapabilities } from '../src/contracts/apps/vocabulary.ts'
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

test.each([
  ['Beans', undefined],
  ['Quenzo Sync', 'a part of Quenzo'],
  ['Qu\u200benzo', 'a part of Quenzo'],
  ['Quénzo', 'a part of Quenzo'],
  ['vault', 'our own Apps'],
  ['Pаypаl', 'mixes alphabets'],
  ['番茄Timer', undefined],
])('the administrator reads the name "%s", and a warning if it misleads', (name, warning) => {
  const texts = { title: name, name, summary: 'Safe', description: 'Beans' }
  const english = { path: 'locales/en.json', content: strToU8(JSON.stringify(texts)) }
  const faults = new Faults()
  const release = readPackage(testPackage({}, undefined, [english]), faults)
  expect(faults.found).toEqual([])
  const review = describeReview({ release } as Parameters<typeof describeReview>[0])
  expect(review).toContain(`${name.replace('\u200b', '\\u{200b}')}. Safe`)
  expect(/^Warning: .*/m.exec(review)?.[0]).toEqual(warning && expect.stringContaining(warning))
})

test('rights without any effect are named, and developers read which ones work', () => {
  const permissions = { required: ['network:http', 'notes:read:all'], optional: ['browser:active-tab'] }
  const release = readPackage(testPackage({ permissions }), new Faults())
  const review = describeReview({ release } as Parameters<typeof describeReview>[0])
  expect(review).toMatch(/have no effect.*: notes:read:all, browser:active-tab$/m)
  const documented = CAPABILITIES.filter((capability) => appDocumentation().includes(`\`${capability}\``))
  expect(documented.toSorted()).toEqual(workingCapabilities.toSorted())
})
