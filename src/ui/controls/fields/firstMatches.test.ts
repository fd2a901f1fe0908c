import { expect, test } from 'vitest'
import { firstMatches } from './firstMatches.ts'

test('of thousands of tags, a list has the first that match, and the one that is typed in full', () => {
  const paths = [...Array.from({ length: 3000 }, (_, index) => `training ${index}`), 'AI']
  expect(firstMatches(paths, '')).toEqual(paths.slice(0, 100))
  expect(firstMatches(paths, 'ai ')).toEqual(['AI', ...paths.slice(0, 100)])
  expect(firstMatches(paths, 'training 2999')).toEqual(['training 2999'])
})
