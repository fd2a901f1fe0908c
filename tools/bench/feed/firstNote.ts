import type { Page } from '@playwright/test'

declare global {
  interface Window {
    firstNoteAt?: number
  }
}

/** Notes the moment at which the first note stands on the page. */
function watchFirstNote() {
  new MutationObserver((_, watcher) => {
    if (!document.querySelector('[data-note-card-id]')) return
    window.firstNoteAt = performance.now()
    watcher.disconnect()
  }).observe(document, { childList: true, subtree: true })
}

interface Visit {
  /** Milliseconds from the beginning. */
  shownAt: number
  /** When the service had answered with the notes. */
  answeredAt: number
  /** Kilobytes of compressed code that had begun to load until then. */
  code: number
}

/** Opens the home page and waits for its first note. */
export async function visitHome(page: Page): Promise<Visit> {
  await page.addInitScript(watchFirstNote)
  const answer = page.waitForResponse(/note\.list/)
  await page.goto('/')
  await page.waitForFunction(() => window.firstNoteAt)
  await (await answer).finished()
  return page.evaluate(() => {
    const shownAt = window.firstNoteAt ?? 0
    const files = performance
      .getEntriesByType('resource')
      .filter((entry) => entry instanceof PerformanceResourceTiming)
    const code = files.filter(({ name, startTime }) => name.endsWith('.js') && startTime < shownAt)
    return {
      shownAt,
      answeredAt: files.find(({ name }) => name.includes('note.list'))?.responseEnd ?? 0,
      code: code.reduce((sum, { encodedBodySize }) => sum + encodedBodySize / 1024, 0),
    }
  })
}
