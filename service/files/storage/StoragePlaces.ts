import { join } from 'node:path'
import { sql } from 'kysely'
import { readWorkspaceSettings, storageKeys } from '../../administration/workspaceSettings.ts'
import { freeSpace } from '../../database/diskReserve.ts'
import type { Database } from '../../database/openDatabase.ts'
import { folderPlace } from './folderPlace.ts'
import { type ObjectStoreAddress, type ObjectStoreKeys, objectStore } from './objectStore.ts'
import type { StoragePlace } from './StoragePlace.ts'

type Address = { folder: string } | ObjectStoreAddress

interface Choice {
  address: Address
  keys?: ObjectStoreKeys
}

/** Empty segments and dots would lead out of the folder. */
const pathSegments = (path: string) =>
  path
    .split(/[/\\]/)
    .map((segment) => segment.replace(/[^\p{L}\p{N} ._-]/gu, '').trim())
    .filter((segment) => /[^.]/.test(segment))

/** Where new files go by the administrator's settings. Undefined for the usual folder. */
export function chooseStorage(settings: Partial<Record<(typeof storageKeys)[number], unknown>>) {
  const text = (key: (typeof storageKeys)[number]) => String(settings[key] ?? '').trim()
  if (text('objectStorage') !== 's3') {
    const folder = pathSegments(text('localCustomPath')).join('/')
    return folder ? ({ address: { folder } } satisfies Choice) : undefined
  }
  const [endpoint, bucket] = [text('s3Endpoint'), text('s3Bucket')]
  const keys = { accessKeyId: text('s3AccessKeyId'), secretAccessKey: text('s3AccessKeySecret') }
  // While the fields are being filled in, files stay on the disk.
  if (!endpoint || !bucket || !keys.accessKeyId || !keys.secretAccessKey) return undefined
  const prefix = pathSegments(text('s3CustomPath')).map((segment) => `${encodeURIComponent(segment)}/`)
  const address = {
    endpoint: /^https?:\/\//.test(endpoint) ? endpoint : `https://${endpoint}`,
    region: text('s3Region'),
    bucket,
    prefix: prefix.join(''),
  }
  return { address, keys } satisfies Choice
}

/** Keys open all of a bucket, whatever its path in the settings. */
const isSameBucket = (one: Address, other: Address) =>
  'bucket' in one && 'bucket' in other && one.endpoint === other.endpoint && one.bucket === other.bucket

/** Knows where each file lies, so that a change of the settings moves none and loses none. */
export class StoragePlaces {
  readonly #database: Database
  readonly #dataFolder: string
  /** The usual folder. Files there have no row of their own. */
  readonly disk: ReturnType<typeof folderPlace>

  constructor(database: Database, dataFolder: string) {
    this.#database = database
    this.#dataFolder = dataFolder
    this.disk = folderPlace(join(dataFolder, 'files'))
  }

  #choice = async () => chooseStorage(await readWorkspaceSettings(this.#database, storageKeys))

  /** Bytes that new files may take. Object stores don't tell theirs. */
  async room(): Promise<number> {
    const choice = await this.#choice()
    return choice && 'keys' in choice ? Infinity : freeSpace(this.#dataFolder)
  }

  /** Returns the place of a new file, as the settings are now. */
  async enter(storedAs: string): Promise<StoragePlace> {
    const choice = await this.#choice()
    if (!choice) return this.disk
    const address = JSON.stringify(choice.address)
    const sealedKeys = sql<string>`seal(${JSON.stringify('keys' in choice ? choice.keys : null)})`
    const { id } = await this.#database
      .insertInto('storagePlace')
      .values({ address, sealedKeys })
      // The old keys may have been withdrawn.
      .onConflict((known) => known.column('address').doUpdateSet({ sealedKeys }))
      .returning('id')
      .executeTakeFirstOrThrow()
    await this.#register(storedAs, id)
    return this.#open(choice)
  }

  async find(storedAs: string): Promise<StoragePlace> {
    const row = await this.#rowOf(storedAs)
    if (!row) return this.disk
    const address: Address = JSON.parse(row.address)
    const choice = await this.#choice()
    // The keys of the last upload may have been withdrawn since.
    if (choice && isSameBucket(choice.address, address)) return this.#open({ ...choice, address })
    if (row.keys === null)
      throw new Error('The keys of the file storage were encrypted for another data folder')
    return this.#open({ address, keys: JSON.parse(row.keys) ?? undefined })
  }

  /** Copies stay where the original lies. */
  async enterCopy(storedAs: string, copy: string) {
    const row = await this.#rowOf(storedAs)
    if (row) await this.#register(copy, row.placeId)
  }

  async forget(storedAs: string) {
    await this.#database.deleteFrom('storedFile').where('storedAs', '=', storedAs).execute()
  }

  /** The names of files outside the usual folder that belong to nobody, after a crash or while the store was away. */
  findAbandoned(before: number): Promise<{ storedAs: string }[]> {
    return this.#database
      .selectFrom('storedFile')
      .leftJoin('file', 'file.storedAs', 'storedFile.storedAs')
      .select('storedFile.storedAs')
      .where('file.id', 'is', null)
      .where('storedFile.createdAt', '<', before)
      .execute()
  }

  #open({ address, keys }: Choice): StoragePlace {
    if ('folder' in address) return folderPlace(join(this.#dataFolder, 'storage', address.folder))
    if (!keys) throw new Error('The file storage has no keys')
    return objectStore(address, keys)
  }

  #rowOf(storedAs: string) {
    return this.#database
      .selectFrom('storedFile')
      .innerJoin('storagePlace', 'storagePlace.id', 'storedFile.placeId')
      .select(['placeId', 'address', sql<string | null>`unseal(sealedKeys)`.as('keys')])
      .where('storedAs', '=', storedAs)
      .executeTakeFirst()
  }

  async #register(storedAs: string, placeId: number) {
    await this.#database
      .insertInto('storedFile')
      .values({ storedAs, placeId, createdAt: Date.now() })
      .onConflict((known) => known.column('storedAs').doUpdateSet({ placeId }))
      .execute()
  }
}
