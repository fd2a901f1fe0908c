import { expect, test } from 'vitest'
import { mergeFields } from './mergeFields.ts'

interface Fields {
  title: string
  isPublic: boolean
  end?: Date
  links: string[]
}

const filled: Fields = { title: 'Tides', isPublic: true, end: new Date(0), links: ['a'] }

test('changes only what was edited here, not what was changed elsewhere', () => {
  const elsewhere = { ...filled, isPublic: false, links: ['a', 'b'] }
  const edited = { ...filled, title: 'Tea', end: undefined, links: ['a'] }
  expect(mergeFields(filled, edited, elsewhere)).toEqual({
    title: 'Tea',
    isPublic: false,
    end: undefined,
    links: ['a', 'b'],
  })
})
