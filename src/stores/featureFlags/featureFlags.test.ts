import { expect, test } from 'vitest'
import { defaultFeatureFlags, normalizeFeatureFlags } from './featureFlags.ts'

test('takes over the flags that it knows, and keeps the others as they are', () => {
  const values = {
    'import.joplin': true,
    'import.quenzo': false,
    'import.notion': 'yes',
    'import.paper': true,
  }
  expect(normalizeFeatureFlags(values)).toEqual({
    ...defaultFeatureFlags,
    'import.joplin': true,
    'import.quenzo': false,
  })
})
