import type { AppContribution } from '../../../contracts/apps/appContribution.ts'
import type { CustomViewSpec } from '../../../contracts/apps/manifest/customView.ts'
import type { Capability } from '../../../contracts/apps/vocabulary.ts'
import { loadTitle } from '../../contributions/contributionTitles.ts'
import { ArtifactResourceCache } from '../../release/ArtifactResourceCache.ts'
import { loadRuntimeMetadata } from '../../release/loadRuntimeMetadata.ts'
import { buildCustomViewDocument, type CustomViewDocument } from '../document/buildCustomViewDocument.ts'
import type { LoadedCustomView } from './LoadedCustomView.ts'

/** The fields of an App's entry that its view needs. */
export type ViewItem = Pick<
  AppContribution,
  'installationId' | 'releaseId' | 'target' | 'appId' | 'viewId' | 'titleKey'
>

export interface ViewSettings
  extends Pick<CustomViewDocument, 'theme' | 'locale' | 'launchIntent' | 'launchEntityId' | 'presentation'> {
  /** Returns the height of the title bar, which overlaps the view. */
  titleBarHeight?: (presentation: CustomViewSpec['presentation']) => number
}

/** The window settings that a view requests. */
export type ViewWindow = Omit<CustomViewSpec, 'id' | 'entry'>

export interface OpenedView {
  /** The HTML document for the iframe. */
  source: string
  capabilities: readonly Capability[]
  window: ViewWindow
  /** The entry's title in the user's language. Undefined for a view under development. */
  title?: string
}

const randomToken = () => btoa(String.fromCharCode(...crypto.getRandomValues(new Uint8Array(18))))

/** Loads a view and builds its document. */
export async function loadCustomView(
  { viewId = '', titleKey, ...release }: ViewItem,
  loaded: LoadedCustomView | undefined,
  { titleBarHeight, ...settings }: ViewSettings,
): Promise<OpenedView> {
  const build = (html: string, window: ViewWindow, { capabilities, networkDomains }: Grants) => ({
    source: buildCustomViewDocument({
      ...settings,
      html,
      viewId,
      nonce: randomToken(),
      capabilities,
      networkDomains,
      windowTitlebarHeight: titleBarHeight?.(window.presentation),
    }),
    capabilities,
    window,
  })
  if (loaded) return build(loaded.html, loaded, loaded)

  const metadata = await loadRuntimeMetadata(release)
  const window = metadata.customViews.find(({ id }) => id === viewId)
  if (!window) throw new Error('CUSTOM_VIEW_NOT_DECLARED')
  const files = new ArtifactResourceCache(metadata)
  try {
    const [html, title] = await Promise.all([
      files.loadDocument(`ui.${viewId}`),
      loadTitle(metadata, titleKey, settings.locale),
    ])
    return { ...build(html, window, metadata), title }
  } finally {
    files.dispose()
  }
}

type Grants = Pick<LoadedCustomView, 'capabilities' | 'networkDomains'>
