import * as z from 'zod/mini'
import { httpsUrl, rules, sha256Hex, textOf } from '../schemaParts.ts'
import { sortedBy } from '../sorting.ts'

const resourceId = textOf(1, 128).check(z.regex(/^[a-z][a-z\d]*(?:[._-][a-z\d]+)*$/))

const resourcePath = textOf(1, 240).check(
  z.refine(
    (path) => !path.includes('\\') && !path.split('/').some((part) => ['', '.', '..'].includes(part)),
    'Resource path must be a normalized artifact-relative path',
  ),
  z.refine((path) => !URL.canParse(path), 'Resource path cannot be a URL'),
  z.regex(/^[A-Za-z\d][\w./-]*$/, 'Resource path contains unsupported characters'),
)

const kindRules = {
  icon: ['Icons must use image/svg+xml', /^image\/svg\+xml$/],
  locale: ['Locales must use application/json', /^application\/json$/],
  image: ['Images must use an image MIME type', /^image\//],
  document: ['Documents must use text/html', /^text\/html$/],
} as const

/** A file that an App brings along. */
export const resourceEntrySchema = z
  .strictObject({
    id: resourceId,
    kind: z.enum(['icon', 'image', 'locale', 'document']),
    path: resourcePath,
    mimeType: z.enum([
      'application/json',
      'image/avif',
      'image/png',
      'image/svg+xml',
      'image/webp',
      'text/html',
    ]),
    sha256: sha256Hex,
    bytes: z.int().check(z.positive()),
    license: z.optional(
      z.strictObject({
        name: textOf(1, 120),
        source: httpsUrl(500, 'License source must use HTTPS'),
        attribution: z.optional(textOf(1, 500)),
      }),
    ),
  })
  .check(
    rules(({ kind, mimeType, license }) => {
      const [message, type] = kindRules[kind]
      return [
        ...(type.test(mimeType) ? [] : [{ path: ['mimeType'], message }]),
        ...(kind !== 'icon' || license
          ? []
          : [{ path: ['license'], message: 'Icons must include license provenance' }]),
      ]
    }),
  )

export type ResourceEntry = z.output<typeof resourceEntrySchema>

export interface ResourceIndex {
  version: 1
  totalBytes: number
  resources: ResourceEntry[]
}

const mostResources = 1024
const mostBytes = { file: 5_242_880, all: 10_485_760 }

/** Lists an App's files in the one form that equal lists have. Throws at the first fault. */
export function buildResourceIndex(entries: readonly unknown[]): ResourceIndex {
  if (entries.length > mostResources) throw new Error('Artifact resource count budget exceeded')
  const resources = entries.map((entry) => resourceEntrySchema.parse(entry))
  const [ids, paths] = [new Set<string>(), new Set<string>()]
  for (const { id, path, bytes } of resources) {
    if (ids.has(id)) throw new Error(`Duplicate resource ID: ${id}`)
    if (paths.has(path)) throw new Error(`Duplicate resource path: ${path}`)
    if (bytes > mostBytes.file) throw new Error(`Artifact resource budget exceeded for ${id}`)
    ids.add(id)
    paths.add(path)
  }
  const totalBytes = resources.reduce((sum, { bytes }) => sum + bytes, 0)
  if (totalBytes > mostBytes.all) throw new Error('Artifact resource budget exceeded')
  return { version: 1, totalBytes, resources: sortedBy(resources, ({ id }) => id) }
}
