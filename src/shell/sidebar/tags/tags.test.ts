import { expect, test } from 'vitest'
import { toLegacyTagRows } from '../../../stores/legacyApi/legacyTags.ts'
import { buildHashTagTreeFromDb } from '../../../stores/tags/tagTree.ts'
import { renameTagPaths } from './renameTagPaths.ts'
import { expandableTagIds, filterTagTree, tagIdsAbove, tagRows } from './tagRows.ts'
import { treeStep } from './treeKeys.ts'

const tag = (path: string) => ({ id: path, path, name: path, icon: null, sortOrder: 0 })
const tags = ['home', 'home/garden', 'work', 'work/Plan', 'work/Plan/now', 'work/progress'].map(tag)
const tree = buildHashTagTreeFromDb(toLegacyTagRows(tags))
const open = (nodes: typeof tree, keys: string[]) => tagRows(nodes, new Set(keys)).map(({ key }) => key)

test.each([
  ['the way to a tag far below', ' NOW ', ['work', 'work/Plan', 'work/Plan/now']],
  ['all that is in a tag', 'plan', ['work', 'work/Plan', 'work/Plan/now']],
  ['tags at different places', 'p', ['work', 'work/Plan', 'work/Plan/now', 'work/progress']],
  ['nothing', 'x', []],
  ['everything without a word', ' ', tags.map(({ path }) => path)],
])('a search finds %s', (_, text, expected) => {
  const found = [...filterTagTree(tree, text)]
  expect(open(found, expandableTagIds(found))).toEqual(expected)
})

test('the tag on screen is in sight at first', () => {
  expect(open(tree, tagIdsAbove(tree, 'work/Plan/now'))).toEqual([
    'home',
    'work',
    'work/Plan',
    'work/Plan/now',
    'work/progress',
  ])
})

test.each([
  ['work', 'ArrowDown', { focus: 'work/Plan' }],
  ['work', 'ArrowLeft', { toggle: 'work' }],
  ['work', 'ArrowRight', { focus: 'work/Plan' }],
  ['work/Plan', 'ArrowRight', { toggle: 'work/Plan' }],
  ['work/progress', 'ArrowRight', undefined],
  ['work/progress', 'ArrowLeft', { focus: 'work' }],
  ['work/progress', 'ArrowDown', undefined],
  ['work/progress', 'Home', { focus: 'home' }],
])('at %s, %s leads to %o', (key, pressed, step) => {
  const rows = tagRows(tree, new Set(['work']))
  const place = rows.findIndex((row) => row.key === key)
  expect(treeStep(rows, place, pressed)).toEqual(step)
})

test('a new name reaches the paths of all tags below', () => {
  const renamed = renameTagPaths([...tags, tag('workshop')], 'work/Plan', 'work/plans')
  expect(renamed.map(({ path }) => path)).toEqual([
    'home',
    'home/garden',
    'work',
    'work/plans',
    'work/plans/now',
    'work/progress',
    'workshop',
  ])
  expect(renamed[3]?.name).toBe('plans')
})
