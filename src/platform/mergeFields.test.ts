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

test('a list that was changed here and elsewhere has the changes of both, else its new order', () => {
  const two = { ...filled, links: ['a', 'b'] }
  const edited = { ...two, links: ['c', 'b'] }
  expect(mergeFields(two, edited, { ...two, links: ['a', 'b', 'd'] }).links).toEqual(['b', 'd', 'c'])
  expect(mergeFields(two, { ...two, links: ['b', 'a'] }, two).links).toEqual(['b', 'a'])
})
