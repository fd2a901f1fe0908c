import { createHash } from 'node:crypto'
import { basename, extname } from 'node:path'
import { strToU8, type Zippable, zipSync } from 'fflate'
import { localeDirection, localeResourceId } from '../../src/contracts/apps/release/locales.ts'
import { buildResourceIndex } from '../../src/contracts/apps/release/resourceIndex.ts'
import { sortedBy } from '../../src/contracts/apps/sorting.ts'

/** A file of an App. Its folder says what it is for: `icons`, `images`, `locales` or `views`. */
export interface AppFile {
  path: string
  content: Uint8Array
}

export interface AppSource {
  /** The manifest as its author writes it. The rest is computed. */
  manifest: {
    appId: string
    version: string
    targets: { web: { entry: string; minHostVersion: string } }
    minRuntimeApi: string
    locales: { default: string; supported: string[] }
    [field: string]: unknown
  }
  /** The worker's program. */
  bundle: string
  files: AppFile[]
  /** What the program was built from. */
  source: AppFile[]
}

const license = { name: 'MIT', source: 'https://opensource.org/license/mit' }

const sha256 = (content: Uint8Array) => createHash('sha256').update(content).digest('hex')
const base64 = (content: Uint8Array) => Buffer.from(content).toString('base64')

const imageTypes: Record<string, string> = {
  '.avif': 'image/avif',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.webp': 'image/webp',
}

function describe(path: string) {
  const [folder, ending] = [path.split('/')[0], extname(path)]
  const name = basename(path, ending)
  if (folder === 'icons')
    return { id: `icon.custom.${name}`, kind: 'icon', mimeType: 'image/svg+xml', license }
  if (folder === 'locales')
    return { id: localeResourceId(name), kind: 'locale', mimeType: 'application/json' }
  if (folder === 'views') return { id: `ui.${name}`, kind: 'document', mimeType: 'text/html' }
  return { id: `image.${name}`, kind: 'image', mimeType: imageTypes[ending] }
}

/** Authors write the messages alone. */
function completeLocale({ path, content }: AppFile): AppFile {
  if (!path.startsWith('locales/')) return { path, content }
  const locale = basename(path, '.json')
  const messages = JSON.parse(new TextDecoder().decode(content))
  const catalog = { version: 1, locale, direction: localeDirection(locale), messages }
  return { path, content: strToU8(JSON.stringify(catalog)) }
}

/** Every build of the same files gives the same bytes. */
const zipFiles = (files: readonly AppFile[]) =>
  zipSync(
    Object.fromEntries(
      files.map(({ path, content }): [string, Zippable[string]] => [
        path,
        [content, { mtime: new Date(2020, 0, 1) }],
      ]),
    ),
  )

/** Puts an App into the release package that the service takes. */
export function packRelease({ manifest: written, bundle, files: given, source }: AppSource) {
  const files = given.map(completeLocale)
  const sourceArchive = zipFiles(source)
  const manifest = { ...written, contentHash: `sha256:${sha256(sourceArchive)}` }
  const { entry, minHostVersion } = manifest.targets.web
  const program = strToU8(bundle)
  const archive = (kind: string, name: string, mediaType: string, content: Uint8Array) => ({
    kind,
    name,
    mediaType,
    sha256: sha256(content),
    bytesBase64: base64(content),
  })
  return {
    formatVersion: 1,
    manifest,
    archives: [
      archive('SOURCE', 'source.zip', 'application/zip', sourceArchive),
      archive(
        'LOCKFILE',
        'package-lock.json',
        'application/json',
        strToU8('{"lockfileVersion":3,"packages":{}}'),
      ),
      archive('BUILD_RECIPE', 'build.txt', 'text/plain', strToU8('samples/build/buildSample.ts\n')),
      archive('LICENSE', 'LICENSE', 'text/plain', strToU8('MIT\n')),
      archive('MANIFEST', 'manifest.json', 'application/json', strToU8(JSON.stringify(manifest))),
    ],
    artifacts: [
      {
        target: 'web',
        entry,
        minHostVersion,
        minRuntimeApi: manifest.minRuntimeApi,
        sha256: sha256(program),
        bytesBase64: base64(program),
        resourceIndex: buildResourceIndex(
          files.map(({ path, content }) => ({
            ...describe(path),
            path,
            sha256: sha256(content),
            bytes: content.length,
          })),
        ),
        localeIndex: {
          version: 1,
          defaultLocale: manifest.locales.default,
          locales: sortedBy(manifest.locales.supported, (locale) => locale).map((locale) => ({
            locale,
            direction: localeDirection(locale),
            resourceId: localeResourceId(locale),
          })),
        },
        resourceFiles: Object.fromEntries(files.map(({ path, content }) => [path, base64(content)])),
        provenance: {},
      },
    ],
  }
}
