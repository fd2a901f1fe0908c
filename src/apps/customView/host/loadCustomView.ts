import type { AppContribution } from '../../../contracts/apps/appContribution.ts'
import type { Capability } from '../../../contracts/apps/vocabulary.ts'
import { loadTitle } from '../../contributions/contributionTitles.ts'
import { ArtifactResourceCache } from '../../release/ArtifactResourceCache.ts'
import { loadRuntimeMetadata } from '../../release/loadRuntimeMetadata.ts'
import { buildCustomViewDocument, type CustomViewDocument } from '../document/buildCustomViewDocument.ts'
import type { LoadedCustomView } from './LoadedCustomView.ts'

/** What the hosts of views need of an App's entry. */
export type ViewItem = Pick<
  AppContribution,
  'installationId' | 'releaseId' | 'target' | 'appId' | 'viewId' | 'titleKey'
>

type ViewSettings = Pick<CustomViewDocument, 'theme' | 'locale' | 'launchIntent'>

export interface OpenedView {
  /** The document of the view's frame. */
  source: string
  capabilities: readonly Capability[]
  /** The entry's title in the user's language. Unknown for a view under development. */
  title?: string
}

const newNonce = () => btoa(String.fromCharCode(...crypto.getRandomValues(new Uint8Array(18))))

/** Loads the page of a view and prepares it for its frame. */
export async function loadCustomView(
  { viewId = '', titleKey, ...release }: ViewItem,
  loaded: LoadedCustomView | undefined,
  settings: ViewSettings,
): Promise<OpenedView> {
  const build = (html: string, { capabilities, networkDomains }: Omit<LoadedView, 'html'>) => ({
    source: buildCustomViewDocument({
      ...settings,
      html,
      viewId,
      nonce: newNonce(),
      capabilities,
      networkDomains,
    }),
    capabilities,
  })
  if (loaded) return build(loaded.html, loaded)

  const metadata = await loadRuntimeMetadata(release)
  if (!metadata.customViews.some(({ id }) => id === viewId)) throw new Error('CUSTOM_VIEW_NOT_DECLARED')
  const files = new ArtifactResourceCache(metadata)
  try {
    const [html, title] = await Promise.all([
      files.loadDocument(`ui.${viewId}`),
      loadTitle(metadata, titleKey, settings.locale),
    ])
    return { ...build(html, metadata), title }
  } finally {
    files.dispose()
  }
}

type LoadedView = Pick<LoadedCustomView, 'html' | 'capabilities' | 'networkDomains'>
