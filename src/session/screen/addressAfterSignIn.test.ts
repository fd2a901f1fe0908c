import { expect, test } from 'vitest'
import { signInPath } from '../../platform/bootPath.ts'
import { addressAfterSignIn } from './addressAfterSignIn.ts'

test.each([
  ['/signin', '/'],
  ['/trash?tagId=1', '/'],
  ['/activate?code=WXYZ-1234', '/activate?code=WXYZ-1234'],
  ['/settings?tab=import&quenzoMigration=1', '/settings?tab=import&quenzoMigration=1'],
  [signInPath('/@ann/n/1?a=b&c=%26#d'), '/@ann/n/1?a=b&c=%26#d'],
  ['/signin?redirect=https%3A%2F%2Fevil.example%2F', '/'],
  ['/signin?redirect=%2F%2Fevil.example', '/'],
  ['/signin?redirect=%2F.%2F%2Fevil.example', '/evil.example'],
  ['/signin?redirect=javascript%3Aalert(1)', '/'],
])('a sign-in that begins at %s ends at %s', (from, to) => {
  expect(addressAfterSignIn(new URL(from, 'https://notes.example'))).toBe(to)
})
