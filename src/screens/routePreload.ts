import { isNoteListPath, withoutEnd } from '../stores/frame/noteListPaths.ts'
import { onDemand } from '../ui/controls/onDemand.tsx'

// The pages of the application. Whoever shows one and whoever loads it early use the same component: it loads once.
export const HomeFeedPage = onDemand(async () => (await import('../feed/HomeFeedPage.tsx')).HomeFeedPage)
export const NoteDetailPage = onDemand(
  async () => (await import('../feed/detail/NoteDetailPage.tsx')).NoteDetailPage,
)

/** What a path shows. Nothing leads to a path without a page. */
export function pageAt(path: string) {
  if (isNoteListPath(path)) return HomeFeedPage
  return withoutEnd(path) === '/detail' ? NoteDetailPage : undefined
}

/** Loads the code of a page before it is opened. Settles in any case: who opens the page hears of a failure. */
export async function preloadAppRoute(address: string) {
  const [path = ''] = address.split('?')
  await pageAt(path || '/')
    ?.preload()
    .catch(() => {})
}
