import { expect, test } from 'vitest'
import { readSettings } from '../settings.ts'
import { linkOrigins } from './origins.ts'

const settings = { ...readSettings({}), publicOrigin: 'https://notes.example', pageOrigins: ['app://quenzo'] }
const known = ['https://notes.example', 'app://quenzo']

test.each([
  ['localhost:3333', [...known, 'http://localhost:3333']],
  ['127.0.0.1:3333', [...known, 'http://127.0.0.1:3333']],
  ['evil.example', known],
  ['localhost.evil.example', known],
  ['localhost@evil.example', known],
  ['*', known],
  [null, known],
])('mailed links for a request to %s', (host, origins) => {
  expect(linkOrigins(host, settings)).toEqual(origins)
})
