import { desktopShell } from '../../platform/desktopShell.ts'
import { resolveContributionTitle } from '../contributions/contributionTitles.ts'
import { loadRuntimeMetadata } from '../release/loadRuntimeMetadata.ts'
import { appWindows } from './AppWindowStore.ts'
import type { RunningView } from './runningViews.ts'

/** Opens a toolbar App in a system window, or above the page if that isn't possible. */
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
  // Other views have no title bar, so their system window could not be moved.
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
