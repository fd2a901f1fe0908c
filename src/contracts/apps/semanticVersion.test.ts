import { expect, test } from 'vitest'
import { compareSemanticVersions, parseSemanticVersion } from './semanticVersion.ts'

test('versions stand in the order in which they are released', () => {
  const released = [
    ...['0.9.10', '1.0.0-2', '1.0.0-11', '1.0.0-alpha', '1.0.0-alpha.1', '1.0.0-alpha.beta', '1.0.0-beta'],
    ...['1.0.0-beta.2', '1.0.0-beta.11', '1.0.0-rc.1', '1.0.0', '1.0.1', '1.2.0', '1.10.0', '2.0.0'],
  ]
  expect(released.toReversed().sort(compareSemanticVersions)).toEqual(released)
  expect(compareSemanticVersions('1.0.0+build', '1.0.0')).toBe(0)
  expect(() => parseSemanticVersion('1.02.0')).toThrow('Invalid semantic version: 1.02.0')
})
