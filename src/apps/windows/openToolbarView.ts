import { desktopShell } from '../../platform/desktopShell.ts'
import { resolveContributionTitle } from '../contributions/contributionTitles.ts'
import { loadRuntimeMetadata } from '../release/loadRuntimeMetadata.ts'
import { appWindows } from './AppWindowStore.ts'
import type { RunningView } from './runningViews.ts'

/** Opens an App of the toolbar: in a window of the system where there can be one, else above the page. */
export async function openToolbarView(view: RunningView, language: string) {
  const isOpen = await openSystemWindow(view, language).catch((error) => {
    console.warn('The App opens above the page instead:', error)
    return false
  })
  if (!isOpen) appWindows.show(view.item.key)
}

async function openSystemWindow({ item, loaded }: RunningView, language: string): Promise<boolean> {
  const shell = desktopShell()
  if (!shell?.openExtensionWindow || loaded) return false
  const { customViews } = await loadRuntimeMetadata(item)
  const view = customViews.find(({ id }) => id === item.viewId)
  // Others have no title bar, by which people could move such a window.
  if (view?.presentation !== 'floating-window') return false
  const { width, height, minWidth, minHeight, maxWidth, maxHeight, resizable } = view
  await shell.openExtensionWindow({
    key: item.key,
    title: await resolveContributionTitle(item, language),
    width,
    height,
    minWidth,
    minHeight,
    maxWidth,
    maxHeight,
    resizable,
  })
  return true
}
