import { z } from 'zod'
import { checkAppDisplayName } from '../../../src/contracts/apps/consent/checkAppDisplayName.ts'
import type { AppManifest } from '../../../src/contracts/apps/manifest/manifestFields.ts'
import {
  type LocaleIndex,
  localeResourceId,
  validateLocaleCatalog,
  validateLocaleIndex,
} from '../../../src/contracts/apps/release/locales.ts'
import { readSvg } from '../../../src/contracts/apps/release/readSvg.ts'
import type { ReleasePackage } from '../../../src/contracts/apps/release/releasePackage.ts'
import {
  buildResourceIndex,
  type ResourceIndex,
  resourceEntrySchema,
} from '../../../src/contracts/apps/release/resourceIndex.ts'
import { MAX_BUNDLE_BYTES } from '../../../src/contracts/apps/runtimeLimits.ts'
import { canonicalJson } from '../../../src/contracts/apps/sorting.ts'
import { isInvisible } from '../../../src/contracts/isInvisible.ts'
import { checkViewDocument } from './checkViewDocument.ts'
import type { Faults } from './Faults.ts'
import { sha256 } from './sha256.ts'

type Artifact = ReleasePackage['artifacts'][number]

/** What an artifact is compared with. */
export type DeclaredParts = Pick<
  AppManifest,
  'targets' | 'minRuntimeApi' | 'locales' | 'ui' | 'icons' | 'listing' | 'contributes'
>

export const decodeBase64 = (text: string) => new Uint8Array(Buffer.from(text, 'base64'))

const readText = (content: Uint8Array) => new TextDecoder('utf-8', { fatal: true }).decode(content)

function readBundle({ target, sha256: digest, bytesBase64 }: Artifact): Uint8Array {
  const bundle = decodeBase64(bytesBase64)
  if (bundle.length > MAX_BUNDLE_BYTES) throw new Error(`The bundle for ${target} is too large`)
  if (sha256(bundle) !== digest) throw new Error(`The bundle for ${target} does not match its digest`)
  readText(bundle)
  return bundle
}

/** Clients refuse an index that is not in its usual form, so such an App would never open. */
function readResourceIndex({ target, resourceIndex }: Artifact, faults: Faults): ResourceIndex | undefined {
  const { resources: entries } = z.looseObject({ resources: z.array(z.unknown()) }).parse(resourceIndex)
  const isReadable = entries.map((entry, position) =>
    faults.read(() => resourceEntrySchema.parse(entry), ['resources', String(position)]),
  )
  if (isReadable.includes(undefined)) return undefined
  const index = buildResourceIndex(entries)
  if (canonicalJson(index) !== canonicalJson(resourceIndex)) {
    throw new Error(`The resource index for ${target} is not in its canonical form`)
  }
  return index
}

interface Resource {
  id: string
  sha256: string
  content: Uint8Array
}

function readResource(
  { resourceFiles }: Artifact,
  { id, kind, path, bytes, sha256: digest }: ResourceIndex['resources'][number],
): Resource {
  const file = Object.hasOwn(resourceFiles, path) ? resourceFiles[path] : undefined
  if (file === undefined) throw new Error(`The file ${path} is missing`)
  const content = decodeBase64(file)
  if (content.length !== bytes || sha256(content) !== digest) {
    throw new Error(`The file ${path} does not match the resource index`)
  }
  if (kind === 'document') checkViewDocument(path, readText(content))
  if (kind === 'icon' && !readSvg(readText(content))) {
    throw new Error(`The icon ${path} is not one svg element with a viewBox`)
  }
  return { id, sha256: digest, content }
}

function readLocaleIndex({ localeIndex }: Artifact, { locales: declared }: DeclaredParts): LocaleIndex {
  const index = validateLocaleIndex(localeIndex)
  if (canonicalJson(index) !== canonicalJson(localeIndex)) {
    throw new Error('The locale index is not in its canonical form')
  }
  const found = index.locales.map(({ locale }) => locale)
  if (
    index.defaultLocale !== declared.default ||
    canonicalJson(found) !== canonicalJson(declared.supported.toSorted())
  ) {
    throw new Error('The locale index does not match the manifest')
  }
  return index
}

/** Checks a name that the client shows before the App's own words. */
function checkName(name: string, place: string) {
  try {
    if (isInvisible(checkAppDisplayName(name))) throw new Error('Nothing can be seen')
  } catch {
    throw new Error(`${place} is empty, longer than 120 characters or misleading`)
  }
}

function checkLocale(
  locale: string,
  { content }: Resource,
  { listing, contributes }: DeclaredParts,
  faults: Faults,
) {
  const { locale: found, messages } = validateLocaleCatalog(JSON.parse(readText(content)))
  if (found !== locale) {
    throw new Error(`The file ${localeResourceId(locale)} does not hold the texts for ${locale}`)
  }
  // People read these before they have the App.
  const { nameKey, summaryKey, descriptionKey } = listing
  const missing = [nameKey, summaryKey, descriptionKey].filter((key) => messages[key] === undefined)
  if (missing.length > 0) throw new Error(`The texts for ${locale} lack ${missing.join(', ')}`)
  faults.read(() => checkName(messages[nameKey] ?? '', `The App's name for ${locale}`))
  for (const { titleKey } of contributes.items) {
    const title = messages[titleKey]
    if (title === undefined || titleKey === nameKey) continue
    faults.read(() => checkName(title, `The title "${titleKey}" for ${locale}`))
  }
}

/** Pages and icons of a manifest lie under fixed ids, where clients look for them. */
function checkDeclaredFiles({ ui, icons }: DeclaredParts, { resources }: ResourceIndex, faults: Faults) {
  const needed = [
    ...ui.customViews.map(({ id, entry }) => ({ id: `ui.${id}`, path: entry, kind: 'document' })),
    ...icons.map(({ id, source }) => ({ id: `icon.${id.replace(':', '.')}`, path: source, kind: 'icon' })),
  ]
  for (const { id, path, kind } of needed) {
    if (!resources.some((entry) => entry.id === id && entry.path === path && entry.kind === kind)) {
      faults.add(`The ${kind} ${path} is not in the resource index as ${id}`)
    }
  }
}

function checkTarget(artifact: Artifact, { targets, minRuntimeApi }: DeclaredParts) {
  const declared = targets[artifact.target]
  if (
    artifact.entry !== declared?.entry ||
    artifact.minHostVersion !== declared.minHostVersion ||
    artifact.minRuntimeApi !== (declared.minRuntimeApi ?? minRuntimeApi)
  ) {
    throw new Error(`The artifact for ${artifact.target} does not match the manifest`)
  }
}

/** Checks what a release runs on one target, down to each byte. Returns nothing if parts of it can't be read. */
export function readArtifact(artifact: Artifact, declared: DeclaredParts, faults: Faults) {
  const { target, sha256: digest, provenance, resourceFiles } = artifact
  faults.read(() => checkTarget(artifact, declared))
  const bundle = faults.read(() => readBundle(artifact))
  const localeIndex = faults.read(() => readLocaleIndex(artifact, declared))
  const resourceIndex = faults.read(() => readResourceIndex(artifact, faults))
  if (!resourceIndex) return undefined
  const resources = resourceIndex.resources.flatMap(
    (entry) => faults.read(() => readResource(artifact, entry)) ?? [],
  )
  const indexed = new Set(resourceIndex.resources.map(({ path }) => path))
  for (const path of Object.keys(resourceFiles)) {
    if (!indexed.has(path)) faults.add(`The file ${path} is not in the resource index`)
  }
  checkDeclaredFiles(declared, resourceIndex, faults)
  for (const { locale, resourceId } of localeIndex?.locales ?? []) {
    const isIndexed = resourceIndex.resources.some(({ id }) => id === resourceId)
    // Clients refuse texts under any other id.
    if (!isIndexed || resourceId !== localeResourceId(locale))
      faults.add(`The texts for ${locale} are missing`)
    const file = resources.find(({ id }) => id === resourceId)
    if (file) faults.read(() => checkLocale(locale, file, declared, faults))
  }
  if (!bundle || !localeIndex) return undefined
  return { target, sha256: digest, bundle, resourceIndex, resources, localeIndex, provenance }
}
