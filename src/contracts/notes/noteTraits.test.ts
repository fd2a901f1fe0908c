import { expect, test } from 'vitest'
import { hasLink, hasTodo } from './noteTraits.ts'

test.each([
  ['[Quenzo](https://example.com)', true],
  ['see https://example.com/a', true],
  ['<https://example.com>', true],
  ['ann@example.com', true],
  [`www. ${'_'.repeat(200_000)}`, false],
  ['[![a picture](/a.png)](/b)', true],
  ['![a picture](/a.png)', false],
  ['`https://example.com`', false],
  ['```\n[a](b)\n```', false],
  ['me @ home [not](', false],
])('%j has a link: %s', (note, expected) => {
  expect(hasLink(note)).toBe(expected)
})

test.each([
  ['- [ ] milk', true],
  ['text\n\n1. one\n2. [x] two', true],
  ['> * [X] quoted', true],
  ['- a\n  - [ ] below', true],
  ['[ ] no list', false],
  ['- [ ]milk', false],
  ['```\n- [ ] code\n```', false],
])('%j has a task: %s', (note, expected) => {
  expect(hasTodo(note)).toBe(expected)
})
