import { expect, test } from 'vitest'
import { findFirstHit } from './findFirstHit.ts'

test.each([
  ['Part 12: the straße', 'STRASSE part', [13, 19]],
  ['straße, then ferry', 'ferry', [13, 18]],
  ['no such word', 'ferry', undefined],
  ['Chapter 1, of 27. Chapter 27', '"chapter  27"', [18, 28]],
  ['Chapter 1, of 27', ' ', undefined],
  ['Roof 1,240. Price 12.400,00 €', '12400', [18, 24]],
  ['Tea 10.00, roof 1,000.00', '1000', [16, 21]],
  ['By the quay, the man and the sea', 'the man and the sea', [13, 32]],
])('in %j, the first hit of the search for %j is at %j', (text, query, place) => {
  expect(findFirstHit(text, query)).toEqual(place)
})
