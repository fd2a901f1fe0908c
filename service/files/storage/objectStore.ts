import { openAsBlob } from 'node:fs'
import { rm } from 'node:fs/promises'
import { Readable } from 'node:stream'
import type { ReadableStream } from 'node:stream/web'
import { AwsClient } from 'aws4fetch'
import { limitBody } from '../../http/limitBody.ts'
import { bypassProxy } from '../../http/outgoingProxy.ts'
import type { StoragePlace } from './StoragePlace.ts'

export interface ObjectStoreAddress {
  endpoint: string
  region: string
  bucket: string
  /** Put before each name. Empty or ending in "/". */
  prefix: string
}

export interface ObjectStoreKeys {
  accessKeyId: string
  secretAccessKey: string
}

/** In milliseconds, for everything but the content itself. */
const patience = 15_000
/** Bytes per millisecond of the slowest connection that is still waited for. */
const slowest = 50

/** The message is for users, the cause for the administrator. */
export class StorageFailure extends Error {}

/** Worth another try. */
export class NoStorageAnswer extends StorageFailure {}

const noAnswer = (cause: unknown) =>
  new NoStorageAnswer('The file storage does not answer. Please try again later.', { cause })

const refusal = (cause: string) =>
  new StorageFailure("The file storage refuses this. The service's log says why.", { cause })

/** What the store says about a refusal. */
async function reasonIn(response: Response): Promise<string> {
  const answer = await limitBody(response, 100_000, () => new Error('This is no object store'))
    .text()
    .catch(String)
  return [...answer.matchAll(/<(?:Code|Message)>([^<]+)/g)].map(([, words]) => words).join(': ')
}

/** A store that speaks the S3 protocol. */
export function objectStore(
  { endpoint, region, bucket, prefix }: ObjectStoreAddress,
  keys: ObjectStoreKeys,
): StoragePlace {
  const client = new AwsClient({ ...keys, region: region || 'us-east-1', service: 's3', retries: 1 })
  const pathOf = (name: string) => `/${encodeURIComponent(bucket)}/${prefix}${name}`

  /** Rejects if the store doesn't answer, or refuses anything but a missing file. */
  async function request(name: string, init: RequestInit, time = patience): Promise<Response | undefined> {
    const url = endpoint.replace(/\/+$/, '') + pathOf(name)
    await bypassProxy(url)
    const response = await client
      .fetch(url, { ...init, signal: AbortSignal.timeout(Math.ceil(time)) })
      .catch((error) => Promise.reject(noAnswer(error)))
    if (response.ok) return response
    const reason = await reasonIn(response)
    if (response.status === 404) return undefined
    // Overloaded, for example.
    const failure = response.status >= 500 ? noAnswer : refusal
    throw failure(`${init.method ?? 'GET'} ${url} was answered with ${response.status} ${reason}`)
  }

  async function write(name: string, init: RequestInit, size: number) {
    const time = patience + size / slowest
    if (!(await request(name, { ...init, method: 'PUT' }, time))) {
      throw refusal(`There is no bucket ${bucket}`)
    }
  }

  return {
    async take(path, name) {
      const body = await openAsBlob(path)
      await write(name, { body }, body.size)
      await rm(path, { force: true })
    },
    copy: (name, copyName) => write(copyName, { headers: { 'x-amz-copy-source': pathOf(name) } }, 0),
    async find(name) {
      const found = await request(name, { method: 'HEAD' })
      if (!found) return undefined
      const size = Number(found.headers.get('content-length'))
      return {
        size,
        async open({ start, end }) {
          const headers = { range: `bytes=${start}-${end}` }
          const part = await request(name, { headers }, patience + (end - start) / slowest)
          if (!part?.body) throw refusal(`${name} is missing`)
          // The types of the browser and of Node.js differ in iterators that neither side uses here.
          return Readable.fromWeb(part.body as ReadableStream)
        },
      }
    },
    async remove(name) {
      await request(name, { method: 'DELETE' })
    },
  }
}
