import { IncomingMessage } from 'node:http'
import { Socket } from 'node:net'
import { expect, test } from 'vitest'
import { readSettings } from '../settings.ts'
import { isForeignWrite, linkOrigins } from './origins.ts'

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

test.each([
  [{}, 'localhost:3333', false],
  [{}, '[::1]:3333', false],
  [{}, 'evil.example:3333', true],
  [{ QUENZO_HOST: '0.0.0.0' }, 'nas.local:3333', false],
  [{ QUENZO_HOST: '127.0.0.1', QUENZO_ORIGIN: 'https://notes.example' }, 'notes.example', false],
])('with %j, a page from %s that signs up is foreign: %s', (env, host, isForeign) => {
  const request = new IncomingMessage(new Socket())
  Object.assign(request, { method: 'POST', headers: { host, origin: `http://${host}` } })
  const url = new URL('http://localhost/api/auth/sign-up/email')
  expect(isForeignWrite(request, url, readSettings(env))).toBe(isForeign)
})
