import { writeFileSync } from 'node:fs'
import { connect } from 'node:net'
import { join } from 'node:path'
import { text } from 'node:stream/consumers'
import { expect, test } from 'vitest'
import { startService } from '../testService.ts'

const service = await startService()

/** Browsers and `fetch` tidy an address before they send it; others do not. */
async function ask(target: string, header = 'host: localhost'): Promise<string> {
  const socket = connect(Number(new URL(service.origin).port), 'localhost')
  socket.write(`GET ${target} HTTP/1.0\r\n${header}\r\n\r\n`)
  const answer = await text(socket)
  return `${answer.slice(9, 12)} ${answer.split('\r\n\r\n')[1]}`
}

test.each([
  ['/', '200 the shell'],
  ['/notes', '200 the shell'],
  ['/oauth-callback?success=true', '200 the shell'],
  ['/assets/app.js', '200 the client'],
  ['/assets/older.js', '404 '],
  ['/../data/quenzo.sqlite', '404 '],
  ['/..%2fdata%2fquenzo.sqlite', '404 '],
  ['/assets/..%2f..%2f..%2fdata/signing-key.txt', '404 '],
  ['//assets/app.js', '200 the client'],
  ['/%E0', '400 {"message":"This address cannot be read","error":"This address cannot be read"}'],
  ['http://[', '400 {"message":"This address cannot be read","error":"This address cannot be read"}'],
])('%s answers %s', async (target, answer) => {
  expect(await ask(target)).toBe(answer)
})

test.each([
  ['host: a b', '/', 400],
  ['host: a b', '/trpc/config.get', 400],
  ['x-forwarded-proto: x!', '/api/auth/get-session', 400],
  ['x-forwarded-proto: https, http', '/api/auth/get-session', 200],
])('a request with "%s" for %s gets %i', async (header, target, status) => {
  expect(Number((await ask(target, header)).slice(0, 3))).toBe(status)
})

test.each([
  ['/share/abc', 'noindex'],
  ['/ai-share/abc', 'noindex'],
  ['/@ann/n/abc', null],
])('search engines are told about %s: %s', async (path, told) => {
  const { headers } = await fetch(service.origin + path)
  expect(headers.get('x-robots-tag')).toBe(told)
})

test('a file is kept in memory once, however many slashes its address has', async () => {
  await ask('/assets/app.js')
  // What was read before is still answered, so a changed file shows who reads it again.
  writeFileSync(join(service.dataFolder, '../pages/assets/app.js'), 'another client')
  for (const address of ['//assets/app.js', '/assets///app.js', '/assets/%2fapp.js', '/x/..%2fassets/app.js'])
    expect([address, await ask(address)]).toEqual([address, '200 the client'])
})
