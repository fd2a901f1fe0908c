import { once } from 'node:events'
import { createServer } from 'node:http'
import { connect } from 'node:net'
import { expect, onTestFinished, test } from 'vitest'
import { endStalled, readBody } from './answers.ts'

test.each([
  ['has sent half of a request', 'POST / HTTP/1.1\r\nhost: a\r\ncontent-length: 9\r\n\r\nhalf', true],
  ['waits for its answer', 'GET / HTTP/1.1\r\nhost: a\r\n\r\n', false],
])('a client that %s loses its connection after a silent minute: %s', async (_, sent, isEnded) => {
  const server = createServer((request, response) => {
    endStalled(request, response)
    readBody(request).catch(() => {})
    // As if the minute were over.
    setImmediate(() => request.socket.emit('timeout'))
    setTimeout(() => response.end(), 100)
  }).listen(0)
  onTestFinished(() => server.closeAllConnections())
  await once(server, 'listening')
  const address = server.address()
  const client = connect(typeof address === 'object' && address ? address.port : 0)
  client.write(sent)
  const [answer] = await Promise.race([once(client, 'data'), once(client, 'close')])
  expect(answer instanceof Buffer).toBe(!isEnded)
  server.close()
})
