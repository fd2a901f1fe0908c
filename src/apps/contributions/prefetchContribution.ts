import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import { pageAt } from '../../screens/pages.tsx'
import { AppDataSession } from '../data/AppDataSession.ts'
import { ArtifactResourceCache } from '../release/ArtifactResourceCache.ts'
import { loadRuntimeLocale } from '../release/loadRuntimeLocale.ts'
import { loadRuntimeMetadata } from '../release/loadRuntimeMetadata.ts'
import { contributionRoutePath } from './contributionRoutes.ts'
import { rememberAppView, rememberedView } from './loadedApps.ts'

export const appViewCacheKey = (
  { installationId, releaseId, target, viewId = 'runtime' }: AppContribution,
  language: string,
) => [installationId, releaseId, target, viewId, language].join('\u001f')

async function prepareView(entry: AppContribution, language: string) {
  const metadata = await loadRuntimeMetadata(entry)
  if (!metadata.customViews.some(({ id }) => id === entry.viewId)) {
    throw new Error('CUSTOM_VIEW_NOT_DECLARED')
  }
  const files = new ArtifactResourceCache(metadata)
  try {
    await Promise.all([
      loadRuntimeLocale(metadata, language).then(({ cache }) => cache.dispose()),
      files.loadDocument(`ui.${entry.viewId}`),
    ])
  } finally {
    files.dispose()
  }
}

/** Prefetches everything that an entry needs to open. Rejects on failure. */
export async function prefetchContribution(entry: AppContribution, language: string): Promise<void> {
  if (!entry.enabled) return
  const key = appViewCacheKey(entry, language)
  if (!rememberedView(key)) {
    const page = pageAt(contributionRoutePath(entry))?.screen.preload()
    rememberAppView(key, Promise.all([page, entry.viewId && prepareView(entry, language)]))
  }
  await Promise.all([rememberedView(key), entry.viewId && new AppDataSession(entry).prewarm()])
}
