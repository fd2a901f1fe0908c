import { expect, test } from 'vitest'
import { isReadOnlyToken, tokenExpiryFor } from './tokenRules.ts'

const january31 = new Date(2026, 0, 31, 12)

test.each([
  ['1', new Date(2026, 2, 3, 12).toISOString()],
  ['12', new Date(2027, 0, 31, 12).toISOString()],
  ['never', null],
] as const)('a token made on 31 January for "%s" ends at %s', (choice, end) => {
  expect(tokenExpiryFor(choice, january31)).toBe(end)
})

test('only reading scopes make a token read-only', () => {
  expect(isReadOnlyToken({ scopes: [] })).toBe(true)
  expect(isReadOnlyToken({ scopes: ['note:read', 'note:write'] })).toBe(false)
})
