import { expect, test } from 'vitest'
import { noChoices, stripFilterParams, toFilterConfig, toListFilter } from './noteFilter.ts'

const day = new Date(2026, 2, 5, 15)

test('a filter holds what was chosen, whole last day included', () => {
  expect(toListFilter(noChoices, undefined)).toBeNull()
  expect(
    toListFilter({ ...noChoices, range: { from: day, to: day }, condition: 'hasTodo' }, undefined),
  ).toEqual({
    createdFrom: new Date(2026, 2, 5),
    createdTo: new Date(2026, 2, 5, 23, 59, 59, 999),
    hasTodo: true,
  })
})

test.each([
  [{ tagStatus: 'with', tagId: 3 }, { tagPaths: ['work/plan'] }, { tagId: 3, withoutTag: false }],
  [{ tagStatus: 'without', tagId: 3 }, { hasTag: false }, { tagId: 3, withoutTag: true }],
  [{ tagStatus: 'all', tagId: 3 }, null, { tagId: 3, withoutTag: false }],
] as const)('a chosen tag counts only with its status: %j', (chosen, filter, config) => {
  expect(toListFilter({ ...noChoices, ...chosen }, 'work/plan')).toEqual(filter)
  expect(toFilterConfig({ ...noChoices, ...chosen })).toMatchObject(config)
})

test('"with" alone means any tag', () => {
  expect(toListFilter({ ...noChoices, tagStatus: 'with' }, undefined)).toEqual({ hasTag: true })
})

test('only the parameters of the filter leave the address', () => {
  expect(stripFilterParams('?a=1&tagId=2&searchText=x&b=3')).toBe('?a=1&b=3')
  expect(stripFilterParams('?hasTodo=true')).toBe('')
})
