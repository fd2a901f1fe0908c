import { expect, test } from 'vitest'
import { headingLevel, headingLevelWithSpace } from './headingLevel.ts'

test('a tag input becomes a heading by its own "#" and those typed into it', () => {
  expect(['', '##', '#####', '######', 'work', '#work'].map(headingLevel)).toEqual([
    1,
    3,
    6,
    undefined,
    undefined,
    undefined,
  ])
  expect([' ', '##\u00a0', '# #', 'work ', '##', '  '].map(headingLevelWithSpace)).toEqual([
    1,
    3,
    3,
    undefined,
    undefined,
    undefined,
  ])
})
