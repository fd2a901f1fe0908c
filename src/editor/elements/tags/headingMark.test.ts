import { expect, test } from 'vitest'
import { headingLevel, headingLevelWithBlank } from './headingMark.ts'

test('a tag field becomes a heading by its own "#" and those typed into it', () => {
  expect(['', '##', '#####', '######', 'work', '#work'].map(headingLevel)).toEqual([
    1,
    3,
    6,
    undefined,
    undefined,
    undefined,
  ])
  expect([' ', '##\u00a0', '# #', 'work ', '##', '  '].map(headingLevelWithBlank)).toEqual([
    1,
    3,
    3,
    undefined,
    undefined,
    undefined,
  ])
})
