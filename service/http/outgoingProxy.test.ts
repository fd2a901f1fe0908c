import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, onTestFinished, test } from 'vitest'
import { fetchTyped, setOutgoingProxy } from './outgoingProxy.ts'

/** Answers each request with its own name. */
function startServer(name: string): number {
  const server = createServer((_, response) => response.end(name)).listen(0)
  onTestFinished(() => void server.close())
  return (server.address() as AddressInfo).port
}

test('what is sent to a private network never reaches the proxy, and all else does', async () => {
  // Neither "localhost" nor "127.0.0.1", which bypass the proxy anyway.
  const atHome = `http://[::ffff:127.0.0.1]:${startServer('model at home')}/`
  setOutgoingProxy(`http://127.0.0.1:${startServer('proxy')}`)
  onTestFinished(() => setOutgoingProxy(undefined))
  const answerOf = async (address: string) => (await fetchTyped(address)).text()
  expect(await answerOf(atHome)).toBe('model at home')
  expect(await answerOf('http://quenzo.invalid/')).toBe('proxy')
})
