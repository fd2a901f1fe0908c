import { expect, test } from 'vitest'
import { stripFilterParams } from './activeFilter.ts'
import { choicesOf, noChoices, toFilterConfig, toListFilter } from './noteFilter.ts'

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
  [{ tagStatus: 'with' }, { tagPaths: ['work/plan'] }, { tagId: 3, withoutTag: false }],
  [{ tagStatus: 'without' }, { hasTag: false }, { tagId: 3, withoutTag: true }],
  [{ tagStatus: 'all' }, null, { tagId: 3, withoutTag: false }],
] as const)('a chosen tag counts only with its status: %j', (chosen, filter, config) => {
  const choices = { ...noChoices, ...chosen, tagPath: 'work/plan' }
  expect(toListFilter(choices)).toEqual(filter)
  expect(toFilterConfig(choices, 3)).toMatchObject(config)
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
