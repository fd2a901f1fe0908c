import { expect, test } from 'vitest'
import { fitsSchema } from './checkData.ts'

test.each([
  ['10:20:30Z', true],
  ['10:20:30+02:00', true],
  ['10:20:30', true],
  ['25:00:00Z', false],
  ['10:20:30Z and more', false],
])('a time of day is written as JSON Schema has it, or without an offset: %s', (text, passes) => {
  expect(fitsSchema(text, { type: 'string', format: 'time' })).toMatchObject({ passes })
})
