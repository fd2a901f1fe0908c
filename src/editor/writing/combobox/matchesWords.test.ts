import { expect, test } from 'vitest'
import { matchesWords } from './matchesWords.ts'

test.each([
  ['Heading 1', '', true],
  ['Heading 1', 'HEAD', true],
  ['Heading 1', 'heading 1', true],
  ['Heading 1', 'head 1', false],
  ['Café au lait', 'cafe', true],
  ['work/project', 'proj', false],
  ['工作/项目', '工作', true],
  ['工作日报', '日报', true],
  ['قائِمة مُرقّمة', 'مرقمة', true],
])('%s found by "%s": %s', (text, search, isFound) => {
  expect(matchesWords(text, search)).toBe(isFound)
})
