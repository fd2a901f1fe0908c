import type { ArtifactResource } from '../../../apps/release/ArtifactResourceCache.ts'
import type { RuntimeActivation } from '../../../apps/runtime/awaitRuntimeActivation.ts'
import type { DevSnapshot } from '../../../contracts/apps/development/devMessages.ts'
import { readSvg } from '../../../contracts/apps/release/readSvg.ts'
import { isObject } from '../../../contracts/isObject.ts'

const primaryOf = (locale: string) => locale.split('-')[0]

/** Finds a build's resource by its id. */
export function findResource({ resourceIndex, resourceFiles }: DevSnapshot, id: string, kind?: string) {
  const entry = resourceIndex.resources.find((other) => other.id === id && (!kind || other.kind === kind))
  const body = entry && resourceFiles[entry.path]
  return entry && body !== undefined ? { entry, body } : undefined
}

/** Returns a build's texts in the best match for the developer's language. Throws if there are none. */
export function pickSnapshotLocale(snapshot: DevSnapshot, language: string): RuntimeActivation {
  const { locales, defaultLocale } = snapshot.localeIndex
  const chosen =
    locales.find(({ locale }) => locale === language) ??
    locales.find(({ locale }) => primaryOf(locale) === primaryOf(language)) ??
    locales.find(({ locale }) => locale === defaultLocale) ??
    locales.find(({ locale }) => locale === 'en')
  if (!chosen) throw new Error('The App has no texts')
  const { locale, direction, resourceId } = chosen
  const catalog: unknown = JSON.parse(findResource(snapshot, resourceId)?.body ?? '{}')
  const messages = isObject(catalog) && isObject(catalog.messages) ? catalog.messages : {}
  const texts = Object.entries(messages).map(([key, text]) => [key, String(text)])
  return { locale, direction, messages: Object.fromEntries(texts) }
}

/** Returns a function that finds the SVG icons for an App's page. */
export const snapshotIconResolver =
  (snapshot: DevSnapshot) =>
  (id: string, kind: 'icon' | 'image'): ArtifactResource | undefined => {
    const resource = findResource(snapshot, id, kind)
    if (resource?.entry.mimeType !== 'image/svg+xml') return undefined
    const svg = readSvg(resource.body)
    return svg && { kind: 'svg', ...svg, digest: resource.entry.sha256 }
  }
