import { expect, test } from 'vitest'
import { choicesOf, noChoices, toListFilter } from './noteFilter.ts'
import { stripFilterParams } from './stripFilterParams.ts'

const day = new Date(2026, 2, 5, 15)

test('a filter holds what was chosen, whole last day included', () => {
  expect(toListFilter(noChoices)).toBeNull()
  const filter = toListFilter({ ...noChoices, range: { from: day, to: day }, condition: 'hasTodo' })
  expect(filter).toEqual({
    createdFrom: new Date(2026, 2, 5),
    createdTo: new Date(2026, 2, 5, 23, 59, 59, 999),
    hasTodo: true,
  })
})

test.each([
  [{ tagStatus: 'with' }, { tagPaths: ['work/plan'] }],
  [{ tagStatus: 'without' }, { hasTag: false }],
  [{ tagStatus: 'all' }, null],
] as const)('a chosen tag counts only with its status: %j', (chosen, filter) => {
  const choices = { ...noChoices, ...chosen, tagPath: 'work/plan' }
  expect(toListFilter(choices)).toEqual(filter)
  // The form opens as it was applied.
  expect(choicesOf(toListFilter(choices))).toBe(filter ? choices : noChoices)
})

test('"with" alone means any tag', () => {
  expect(toListFilter({ ...noChoices, tagStatus: 'with' })).toEqual({ hasTag: true })
})

test('only the parameters of the filter leave the address', () => {
  expect(stripFilterParams('?a=1&tagId=2&searchText=x&b=3')).toBe('?a=1&b=3')
  expect(stripFilterParams('?hasTodo=true')).toBe('')
})
