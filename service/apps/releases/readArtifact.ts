import type { AppManifest } from '../../../src/contracts/apps/manifest/manifestFields.ts'
import {
  localeResourceId,
  validateLocaleCatalog,
  validateLocaleIndex,
} from '../../../src/contracts/apps/release/locales.ts'
import type { ReleasePackage } from '../../../src/contracts/apps/release/releasePackage.ts'
import { buildResourceIndex, type ResourceIndex } from '../../../src/contracts/apps/release/resourceIndex.ts'
import { MAX_BUNDLE_BYTES } from '../../../src/contracts/apps/runtimeLimits.ts'
import { canonicalJson } from '../../../src/contracts/apps/sorting.ts'
import { sha256 } from './sha256.ts'

type Artifact = ReleasePackage['artifacts'][number]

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
function readResourceIndex({ target, resourceIndex }: Artifact): ResourceIndex {
  const given = resourceIndex as Partial<ResourceIndex> | undefined
  const index = buildResourceIndex(given?.resources ?? [])
  if (canonicalJson(index) !== canonicalJson(given)) {
    throw new Error(`The resource index for ${target} is not in its canonical form`)
  }
  return index
}

function readResources({ resourceFiles }: Artifact, { resources }: ResourceIndex) {
  const files = new Map(Object.entries(resourceFiles))
  const read = resources.map(({ id, path, bytes, sha256: digest }) => {
    const content = decodeBase64(files.get(path) ?? '')
    if (!files.delete(path)) throw new Error(`The file ${path} is missing`)
    if (content.length !== bytes || sha256(content) !== digest) {
      throw new Error(`The file ${path} does not match the resource index`)
    }
    return { id, sha256: digest, content }
  })
  const [unknown] = files.keys()
  if (unknown !== undefined) throw new Error(`The file ${unknown} is not in the resource index`)
  return read
}

type Resource = ReturnType<typeof readResources>[number]

function readLocales({ localeIndex }: Artifact, { locales: declared }: AppManifest, resources: Resource[]) {
  const index = validateLocaleIndex(localeIndex)
  if (canonicalJson(index) !== canonicalJson(localeIndex)) {
    throw new Error('The locale index is not in its canonical form')
  }
  const found = index.locales.map(({ locale }) => locale)
  if (index.defaultLocale !== declared.default || found.join() !== declared.supported.join()) {
    throw new Error('The locale index does not match the manifest')
  }
  for (const { locale, resourceId } of index.locales) {
    // Clients refuse texts under any other id.
    const file = resources.find(({ id }) => id === resourceId && id === localeResourceId(locale))
    if (!file) throw new Error(`The texts for ${locale} are missing`)
    if (validateLocaleCatalog(JSON.parse(readText(file.content))).locale !== locale) {
      throw new Error(`The file ${resourceId} does not hold the texts for ${locale}`)
    }
  }
  return index
}

/** Pages and icons of a manifest lie under fixed ids, where clients look for them. */
function checkDeclaredFiles({ ui, icons }: AppManifest, { resources }: ResourceIndex) {
  const needed = [
    ...ui.customViews.map(({ id, entry }) => ({ id: `ui.${id}`, path: entry, kind: 'document' })),
    ...icons.map(({ id, source }) => ({ id: `icon.${id.replace(':', '.')}`, path: source, kind: 'icon' })),
  ]
  for (const { id, path, kind } of needed) {
    if (!resources.some((entry) => entry.id === id && entry.path === path && entry.kind === kind)) {
      throw new Error(`The ${kind} ${path} is not in the resource index as ${id}`)
    }
  }
}

/** Checks what a release runs on one target, down to each byte. */
export function readArtifact(artifact: Artifact, manifest: AppManifest) {
  const declared = manifest.targets[artifact.target]
  if (
    artifact.entry !== declared?.entry ||
    artifact.minHostVersion !== declared.minHostVersion ||
    artifact.minRuntimeApi !== (declared.minRuntimeApi ?? manifest.minRuntimeApi)
  ) {
    throw new Error(`The artifact for ${artifact.target} does not match the manifest`)
  }
  const resourceIndex = readResourceIndex(artifact)
  const resources = readResources(artifact, resourceIndex)
  checkDeclaredFiles(manifest, resourceIndex)
  return {
    target: artifact.target,
    sha256: artifact.sha256,
    bundle: readBundle(artifact),
    resourceIndex,
    resources,
    localeIndex: readLocales(artifact, manifest, resources),
    provenance: artifact.provenance,
  }
}
