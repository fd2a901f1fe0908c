import superjson, { type SuperJSONResult } from 'superjson'
import { expect, test } from 'vitest'
import { readInput } from './readInput.ts'

test('what clients send arrives as it was', () => {
  const day = new Date()
  const input = { day, list: [undefined, day, Number.NaN], 'a.b': { c: -0 } }
  expect(readInput(superjson.serialize(input))).toEqual(input)
})

const holder = { a: { a: {} }, b: {} }

test.each<[string, SuperJSONResult['meta']]>([
  ['a kind that no client sends', { values: { list: ['set'] } }],
  ['a member behind a gap', { values: { 'list.4294967294': ['undefined'] } }],
  ['a number that is made of such a list', { values: { 'list.499999999': ['undefined'], list: ['number'] } }],
])('%s is refused at once', (_, meta) => {
  expect(() => readInput({ json: { list: [] }, meta })).toThrow('This request cannot be read')
})

test('objects never hold each other', () => {
  const meta = { referentialEqualities: { a: ['a.a', 'b'] } }
  expect(readInput({ json: holder, meta })).toEqual(holder)
})
