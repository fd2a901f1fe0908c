import { IncomingMessage, ServerResponse } from 'node:http'
import { Socket } from 'node:net'
import { Readable } from 'node:stream'
import { expect, test } from 'vitest'
import { answerFile } from './answerFile.ts'
import { withoutMetadata } from './metadata/withoutMetadata.ts'

test.each([
  ['a file', 'text'],
  ['a photo without its metadata', '\xff\xd8\xff\xfe\0\x06Ann!\xff\xd9'],
])('%s is closed if its reader left before the first byte', async (name, text) => {
  const content = Buffer.from(text, 'latin1')
  const opened: Readable[] = []
  const open = async () => {
    const stored = Readable.from([content])
    opened.push(stored)
    return stored
  }
  const request = new IncomingMessage(new Socket())
  const response = new ServerResponse(request)
  response.destroy()
  await answerFile(request, response, await withoutMetadata(name, { size: content.length, open }), name, {})
  await expect.poll(() => opened.map(({ destroyed }) => destroyed)).not.toContain(false)
})
