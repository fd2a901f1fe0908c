import dns from 'node:dns/promises'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { mayBeCalled } from './mayBeCalled.ts'

const names: Record<string, string> = { 'public.example': '93.184.216.34', 'inner.example': '10.0.0.7' }

async function resolve(name: string) {
  const address = names[name] ?? (/^[\d.]+$|:/.test(name) ? name : undefined)
  if (!address) throw new Error('ENOTFOUND')
  return [{ address, family: address.includes(':') ? 6 : 4 }]
}

beforeAll(() => {
  vi.spyOn(dns, 'lookup').mockImplementation(resolve as unknown as typeof dns.lookup)
})
afterAll(() => vi.restoreAllMocks())

test.each([
  ['https://public.example/hook', true, true],
  ['http://public.example/hook', false, false],
  ['https://inner.example', false, true],
  ['http://localhost.example', false, false],
  ['http://127.0.0.1:4000', false, true],
  ['https://2130706433/', false, true],
  ['https://[::1]', false, true],
  ['https://[::ffff:192.168.0.1]', false, true],
  ['https://[64:ff9b::a00:1]', false, true],
  ['https://169.254.169.254/latest', false, true],
  ['https://[2606:2800:220:1::1]/', true, true],
  ['file:///etc/passwd', false, false],
  ['nonsense', false, false],
])(
  '%s may be called from a service that others reach: %s, from one at home: %s',
  async (address, atLarge, atHome) => {
    expect([
      await mayBeCalled(address, { allowsPrivateAddresses: false }),
      await mayBeCalled(address, { allowsPrivateAddresses: true }),
    ]).toEqual([atLarge, atHome])
  },
)
