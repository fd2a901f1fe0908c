import { expect, test } from 'vitest'
import { buildHashTagTreeFromDb, buildHashTagTreeFromHashString, generateTagPaths } from './tagTree.ts'

const tag = (id: number, name: string, parent = 0, sortOrder = 0) => ({
  id,
  tagId: `tag ${id}`,
  name,
  parent,
  icon: '',
  sortOrder,
  metadata: { icon: null, path: '' },
})

test('tags are sorted by their order, and left out without a parent', () => {
  const tree = buildHashTagTreeFromDb([
    tag(1, 'x', 2),
    tag(2, 'b', 3, 2),
    tag(3, 'a', 0, 5),
    tag(4, 'c', 3, 1),
    tag(5, 'first', 0, -1),
    tag(6, 'lost', 99),
    tag(7, 'd', 3, 2),
  ])
  const paths = tree.flatMap((root) => generateTagPaths(root))
  expect(paths).toEqual(['first', 'a', 'a/c', 'a/b', 'a/b/x', 'a/d'])
  expect(tree[1]?.children[1]?.children[0]?.metadata).toEqual({ icon: '', path: 'a/b/x', tagId: 'tag 1' })
})

test('hashtags with the same prefix share a parent', () => {
  expect(buildHashTagTreeFromHashString(['#a/b', '#d', '#a/c', '#a'])).toEqual([
    { name: 'a', children: [{ name: 'b' }, { name: 'c' }] },
    { name: 'd' },
  ])
})
