import { onDemand } from '../../shell/controls/onDemand.tsx'
import { isNoteListPath } from '../stores/frame/noteListPaths.ts'

// The pages of the application. Whoever shows one and whoever loads it early use the same component: it loads once.
export const HomePage = onDemand(async () => (await import('../../shell/root/HomePage.tsx')).HomePage)

/** What a path shows. Nothing leads to a path without a page. */
export const pageAt = (path: string) => (isNoteListPath(path) ? HomePage : undefined)

/** Loads the code of a page before it is opened. Settles in any case: who opens the page hears of a failure. */
export async function preloadAppRoute(address: string) {
  const [path = ''] = address.split('?')
  await pageAt(path || '/')
    ?.preload()
    .catch(() => {})
}
