import { expect, test } from 'vitest'
import { folderTags } from './tags.ts'

test.each([
  ['NESTED_TAGS', null, ['a/b']],
  ['FLATTEN', null, ['a', 'b']],
  ['ROOT_TAG', '#Old notes', ['Old-notes/a/b']],
] as const)('folders become tags: %s', (mode, root, tags) => {
  expect(folderTags(['a', 'b'], mode, root)).toEqual(tags)
})

test('a folder keeps the joiners and brackets of its words, and no sentence marks', () => {
  const names = ['خانه\u200Cها\u200C', 'cafe\u0301 \u200D b', '《三体》 。', 'क्या। कब', 'a) 「b']
  expect(folderTags(names, 'FLATTEN', null)).toEqual(['خانه\u200Cها', 'café-b', '《三体》', 'क्या-कब', 'a)-b'])
})
