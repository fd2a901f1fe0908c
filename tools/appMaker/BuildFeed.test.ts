import { EventEmitter } from 'node:events'
import { strToU8 } from 'fflate'
import { expect, test } from 'vitest'
import type { WebSocketServer } from 'ws'
import { testPackage } from '../../samples/testApp.ts'
import { BuildFeed } from './BuildFeed.ts'

test('a build with a file that pages would not take is reported instead of sent', () => {
  const session = {
    appId: 'org.example.beans',
    sessionId: 'session-1',
    pairingToken: 'x'.repeat(32),
    transport: 'ws://127.0.0.1:4000/',
  }
  const feed = new BuildFeed(new EventEmitter() as WebSocketServer, session, () => undefined)
  const view = (length: number) => [{ path: 'views/a.html', content: strToU8('a'.repeat(length)) }]
  const build = (length: number) =>
    testPackage({}, undefined, view(length)) as Parameters<typeof feed.publish>[0]
  expect(feed.publish(build(1_048_576))).toEqual([])
  expect(feed.publish(build(1_048_577))).toEqual([expect.stringContaining('resourceFiles.views/a.html')])
})
