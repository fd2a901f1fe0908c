import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { windowTitlePrefix } from './forgetAppTitles.ts'
import { forgetOlderReleases } from './forgetOlderReleases.ts'

type Entry = Pick<AppContribution, 'appId' | 'releaseId' | 'target' | 'titleKey'>

const longestTitle = 240

export const appTitleKey = ({ appId, releaseId, target, titleKey }: Entry, language: string) =>
  `${windowTitlePrefix}${appId}:${releaseId}:${target}:${language}:${titleKey}`

export function readCachedAppTitle(entry: Entry, language: string): string | undefined {
  const title = deviceStorage.get(appTitleKey(entry, language))
  return title && title.length <= longestTitle ? title : undefined
}

export function writeCachedAppTitle(entry: Entry, language: string, title: string) {
  if (!title || title.length > longestTitle) return
  forgetOlderReleases(`${windowTitlePrefix}${entry.appId}:`, entry.releaseId)
  deviceStorage.set(appTitleKey(entry, language), title)
}
