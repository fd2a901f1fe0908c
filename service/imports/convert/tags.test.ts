import { expect, test } from 'vitest'
import { folderTags } from './tags.ts'

test.each([
  ['NESTED_TAGS', null, ['a/b']],
  ['FLATTEN', null, ['a', 'b']],
  ['ROOT_TAG', '#Old notes', ['Old-notes/a/b']],
] as const)('folders become tags: %s', (mode, root, tags) => {
  expect(folderTags(['a', 'b'], mode, root)).toEqual(tags)
})
