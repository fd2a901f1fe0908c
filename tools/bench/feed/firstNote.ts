import { setTimeout } from 'node:timers/promises'
import type { CDPSession, Page } from '@playwright/test'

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

/** Milliseconds: several times as long as a later visit takes. */
const slowAnswer = 3000

/**
 * Whether a visit shows its first note only once a slow service has answered. The local one is asked before the
 * application's code has loaded and answers at once: it is always there first, whether the page waits for it or not.
 */
export async function waitsForService(page: Page, devtools: CDPSession): Promise<boolean> {
  const holdBack = async ({ requestId }: { requestId: string }) => {
    await setTimeout(slowAnswer)
    // The page may have left meanwhile.
    await devtools.send('Fetch.continueRequest', { requestId }).catch(() => {})
  }
  // Not a route of the page: that would switch off the browser's cache.
  devtools.on('Fetch.requestPaused', holdBack)
  await devtools.send('Fetch.enable', { patterns: [{ urlPattern: '*note.list*' }] })
  const { shownAt, answeredAt } = await visitHome(page)
  await devtools.send('Fetch.disable')
  devtools.off('Fetch.requestPaused', holdBack)
  return shownAt > answeredAt
}
