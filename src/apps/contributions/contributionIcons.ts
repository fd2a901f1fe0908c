import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import { isObject } from '../../contracts/isObject.ts'
import { deviceStorage, safeParse } from '../../platform/deviceStorage.ts'
import { ArtifactResourceCache } from '../release/ArtifactResourceCache.ts'
import { loadRuntimeMetadata } from '../release/loadRuntimeMetadata.ts'
import { shareRequest } from '../release/shareRequest.ts'
import { type IconSource, safeIconSvg } from '../remoteView/safeIconSvg.ts'
import { forgetOlderReleases } from './forgetOlderReleases.ts'

export type IconEntry = Pick<AppContribution, 'appId' | 'installationId' | 'releaseId' | 'target' | 'icon'>

const prefix = 'quenzo:app-contribution-icon:v1:'
const longestIcon = 65_536

/** Built-in icons that Apps can use by name. */
const aliases = new Map([
  ['app', 'solar:widget-add-linear'],
  ['home', 'solar:home-smile-angle-linear'],
  ['radio', 'solar:radio-minimalistic-bold-duotone'],
  ['music', 'solar:music-note-slider-2-bold-duotone'],
  ['timer', 'solar:clock-circle-bold'],
])

/** Returns the name of an entry's built-in icon. */
export const contributionIconName = ({ icon = 'app' }: Pick<IconEntry, 'icon'>) => aliases.get(icon) ?? icon

/** Returns the resource id of an icon "collection:name" in the App's release. */
export function contributionIconResourceKey(icon = ''): string | undefined {
  const [collection, name] = icon.split(':')
  return collection && name ? `icon.${collection}.${name}` : undefined
}

export const contributionIconKey = ({ installationId, releaseId, target, icon = '' }: IconEntry) =>
  `${prefix}${installationId}:${releaseId}:${target}:${icon}`

/** Whether an icon can be drawn safely. Icons are untrusted, also those cached on the device. */
export const isSafeContributionIcon = (icon: unknown): icon is IconSource =>
  isObject(icon) &&
  typeof icon.viewBox === 'string' &&
  typeof icon.body === 'string' &&
  icon.body.length <= longestIcon &&
  safeIconSvg({ viewBox: icon.viewBox, body: icon.body }, '') !== undefined

const known = new Map<string, IconSource>()
const pending = new Map<string, Promise<IconSource>>()

export function readContributionIcon(entry: IconEntry): IconSource | undefined {
  const key = contributionIconKey(entry)
  const stored: unknown = known.get(key) ?? safeParse(deviceStorage.get(key) ?? 'null')
  if (!isSafeContributionIcon(stored)) return undefined
  known.set(key, stored)
  return stored
}

export function writeContributionIcon(entry: IconEntry, icon: IconSource) {
  const key = contributionIconKey(entry)
  known.set(key, icon)
  forgetOlderReleases(`${prefix}${entry.installationId}:`, entry.releaseId)
  deviceStorage.set(key, JSON.stringify(icon))
}

/** Loads an icon from an App's release. */
export async function loadContributionIcon(entry: IconEntry): Promise<IconSource> {
  const cached = readContributionIcon(entry)
  if (cached) return cached
  const id = contributionIconResourceKey(entry.icon)
  if (!id) throw new Error('CONTRIBUTION_ICON_UNAVAILABLE')
  return shareRequest(pending, contributionIconKey(entry), async () => {
    const files = new ArtifactResourceCache(await loadRuntimeMetadata(entry))
    try {
      const file = await files.load(id)
      if (file.kind !== 'svg') throw new Error('CONTRIBUTION_ICON_UNAVAILABLE')
      const icon = { viewBox: file.viewBox, body: file.body }
      if (!isSafeContributionIcon(icon)) throw new Error('CONTRIBUTION_ICON_INVALID')
      writeContributionIcon(entry, icon)
      return icon
    } finally {
      files.dispose()
    }
  })
}
