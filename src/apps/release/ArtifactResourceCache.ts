import { localeResourceId, validateLocaleCatalog } from '../../contracts/apps/release/locales.ts'
import { readSvg } from '../../contracts/apps/release/readSvg.ts'
import {
  buildResourceIndex,
  type ResourceEntry,
  type ResourceIndex,
} from '../../contracts/apps/release/resourceIndex.ts'
import { canonicalJson } from '../../contracts/apps/sorting.ts'
import { ArtifactResourceLoadError } from './ArtifactResourceLoadError.ts'
import { fetchResource } from './fetchResource.ts'
import {
  type InstalledRelease,
  publishedAddress,
  type RequestOptions,
  runtimeAddress,
} from './runtimeAddress.ts'
import { shareRequest } from './shareRequest.ts'

type Bytes = Uint8Array<ArrayBuffer>

export type ArtifactResource =
  | { kind: 'svg'; viewBox: string; body: string; digest: string }
  | { kind: 'url'; url: string; digest: string }

interface ResourceCacheOptions extends InstalledRelease, RequestOptions {
  artifactSha256?: string
  resourceIndex: ResourceIndex
}

type Messages = Readonly<Record<string, string>>

const longestCatalog = 262_144

/** Throws for invalid UTF-8. */
const decode = (bytes: Bytes) => new TextDecoder('utf-8', { fatal: true }).decode(bytes)

/** Finished and pending loads. */
class Loads<Value> {
  readonly done = new Map<string, Value>()
  readonly pending = new Map<string, Promise<Value>>()
}

/** Loads and caches the files of a release. The creator must dispose it. */
export class ArtifactResourceCache {
  readonly #options: ResourceCacheOptions
  readonly #entries: ReadonlyMap<string, ResourceEntry>
  readonly #files = new Loads<ArtifactResource>()
  readonly #locales = new Loads<Messages>()
  readonly #documents = new Loads<string>()
  #isDisposed = false

  constructor(options: ResourceCacheOptions) {
    const index = buildResourceIndex(options.resourceIndex.resources)
    if (canonicalJson(index) !== canonicalJson(options.resourceIndex)) {
      throw new ArtifactResourceLoadError('INTEGRITY_ERROR')
    }
    this.#options = options
    this.#entries = new Map(index.resources.map((entry) => [entry.id, entry]))
  }

  /** Returns a file if it is already loaded. */
  resolve(id: string, kind: ResourceEntry['kind']): ArtifactResource | undefined {
    return this.#entries.get(id)?.kind === kind ? this.#files.done.get(id) : undefined
  }

  /** Loads an icon, or an image or document as a URL. */
  load(id: string): Promise<ArtifactResource> {
    return this.#load(this.#files, id, ['icon', 'image', 'document'], readFile)
  }

  async preload(ids: readonly string[]): Promise<void> {
    await Promise.all([...new Set(ids)].map((id) => this.load(id)))
  }

  /** Loads the texts of a language. */
  loadLocale(id: string): Promise<Messages> {
    return this.#load(this.#locales, id, ['locale'], readLocale)
  }

  /** Loads the HTML page of a view. */
  loadDocument(id: string): Promise<string> {
    return this.#load(this.#documents, id, ['document'], readDocument)
  }

  dispose() {
    this.#isDisposed = true
    for (const file of this.#files.done.values()) releaseFile(file)
    for (const { done } of [this.#files, this.#locales, this.#documents]) done.clear()
  }

  async #load<Value>(
    loads: Loads<Value>,
    id: string,
    kinds: ResourceEntry['kind'][],
    read: (bytes: Bytes, entry: ResourceEntry) => Value,
  ): Promise<Value> {
    const entry = this.#entries.get(id)
    if (!entry || !kinds.includes(entry.kind)) throw new ArtifactResourceLoadError('NOT_INDEXED')
    if (this.#isDisposed) throw new ArtifactResourceLoadError('HTTP_ERROR')
    const known = loads.done.get(id)
    if (known !== undefined) return known
    return shareRequest(loads.pending, id, async () => {
      const bytes = await this.#fetch(entry)
      if (this.#isDisposed) throw new ArtifactResourceLoadError('HTTP_ERROR')
      const value = read(bytes, entry)
      loads.done.set(id, value)
      return value
    })
  }

  #fetch(entry: ResourceEntry): Promise<Bytes> {
    const { artifactSha256, releaseId, apiBaseUrl, fetcher } = this.#options
    return fetchResource({
      entry,
      releaseId,
      direct: `${runtimeAddress(this.#options, apiBaseUrl)}/resources/${encodeURIComponent(entry.id)}`,
      published:
        artifactSha256 &&
        `${publishedAddress(this.#options, artifactSha256, apiBaseUrl)}/resources/${entry.sha256}/file.bin`,
      fetcher,
    })
  }
}

function releaseFile(file: ArtifactResource) {
  if (file.kind === 'url' && file.url.startsWith('blob:')) URL.revokeObjectURL(file.url)
}

function readFile(bytes: Bytes, { kind, mimeType, sha256: digest }: ResourceEntry): ArtifactResource {
  if (kind !== 'icon') {
    return { kind: 'url', url: URL.createObjectURL(new Blob([bytes], { type: mimeType })), digest }
  }
  const icon = readSvg(tryTo(() => decode(bytes), 'INVALID_SVG'))
  if (!icon) throw new ArtifactResourceLoadError('INVALID_SVG')
  return { kind: 'svg', ...icon, digest }
}

function readLocale(bytes: Bytes, { id }: ResourceEntry): Messages {
  if (bytes.length > longestCatalog) throw new ArtifactResourceLoadError('INVALID_LOCALE')
  const catalog = tryTo(() => validateLocaleCatalog(JSON.parse(decode(bytes))), 'INVALID_LOCALE')
  if (id !== localeResourceId(catalog.locale)) throw new ArtifactResourceLoadError('INVALID_LOCALE')
  return Object.freeze(catalog.messages)
}

const readDocument = (bytes: Bytes) => tryTo(() => decode(bytes), 'INTEGRITY_ERROR')

function tryTo<Value>(read: () => Value, code: ArtifactResourceLoadError['code']): Value {
  try {
    return read()
  } catch {
    throw new ArtifactResourceLoadError(code)
  }
}
