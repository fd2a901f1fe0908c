import { expect, test } from 'vitest'
import { mergeList } from './mergeList.ts'

const draft = (id: string, content = '') => ({ id, content })
const file = (attachmentId: string) => ({ id: 'a', attachmentId })
const [a, b, c] = [draft('a'), draft('b'), draft('c')]

test.each([
  { what: 'both added', seen: [a], own: [a, b], stored: [a, c], merged: [a, c, b] },
  { what: 'removed here, added there', seen: [a], own: [], stored: [a, c], merged: [c] },
  { what: 'added here, removed there', seen: [a], own: [a, b], stored: [], merged: [b] },
  {
    what: 'written here',
    seen: [a, b],
    own: [draft('a', 'x'), b],
    stored: [a, b, c],
    merged: [draft('a', 'x'), b, c],
  },
  { what: 'written there', seen: [a], own: [a, b], stored: [draft('a', 'x')], merged: [draft('a', 'x'), b] },
  {
    what: 'written here, removed there',
    seen: [a],
    own: [draft('a', 'x')],
    stored: [],
    merged: [draft('a', 'x')],
  },
  {
    what: 'removed here, written there',
    seen: [a, b],
    own: [],
    stored: [draft('a', 'x'), b],
    merged: [draft('a', 'x')],
  },
  {
    what: 'files added to one note here and there',
    seen: [],
    own: [file('1')],
    stored: [file('2')],
    merged: [file('2'), file('1')],
  },
  { what: 'equal items without an id', seen: [1], own: [1, 1], stored: [1, 2], merged: [1, 2, 1] },
])('$what', ({ seen, own, stored, merged }) => {
  expect(mergeList<unknown>(seen, own, stored)).toEqual(merged)
})
