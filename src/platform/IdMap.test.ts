import { expect, test } from 'vitest'
import { IdMap } from './IdMap.ts'

test('keeps ids apart that end alike', () => {
  const map = new IdMap<number>()
  const ids = ['note-a-12345678', 'note-b-12345678', 'note-c-12345678', 'a', '']
  ids.forEach((id, index) => void map.set(id, index))
  map.set('note-a-12345678', 7)
  expect(ids.map((id) => map.get(id))).toEqual([7, 1, 2, 3, 4])
  expect(map.get('note-d-12345678')).toBeUndefined()
})
