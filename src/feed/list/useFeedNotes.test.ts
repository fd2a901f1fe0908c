import { expect, test } from 'vitest'
import { noteListKeyOf } from '../../stores/frame/noteListPaths.ts'
import { feedQuery } from './useFeedNotes.ts'

test.each([
  ['/', { type: 'QUENZ' }],
  ['/?tagPath=work/plans', { tagPath: 'work/plans' }],
  ['/notes?tagPath=work', { type: 'NOTE' }],
  ['/archived?tagPath=work', { archived: true }],
  ['/trash', { trashed: true }],
  ['/all', {}],
  ['/all?searchText=%23work/plans', { tagPath: 'work/plans' }],
  ['/all?searchText=%23work and more', {}],
  ['/?searchText=%23work', { type: 'QUENZ' }],
])('%s queries %j', (address, query) => {
  const { pathname, searchParams } = new URL(address, 'http://localhost')
  expect(feedQuery(noteListKeyOf(pathname, searchParams), searchParams)).toEqual(query)
})
