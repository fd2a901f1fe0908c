import { setTimeout } from 'node:timers/promises'
import type { CDPSession, Page } from '@playwright/test'

declare global {
  interface Window {
    firstNoteAt?: number
  }
}

/** Runs inside the page: records when the first note is rendered. */
function watchFirstNote() {
  new MutationObserver((_, watcher) => {
    if (!document.querySelector('[data-note-card-id]')) return
    window.firstNoteAt = performance.now()
    watcher.disconnect()
  }).observe(document, { childList: true, subtree: true })
}

interface Visit {
  /** Milliseconds since the navigation. */
  shownAt: number
  /** When the response with the notes had arrived. */
  answeredAt: number
  /** Kilobytes of compressed code requested until then. */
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
 * Whether the first note is rendered only after a slow response. The local service answers before the application's
 * code has loaded, so this needs an artificial delay.
 */
export async function waitsForService(page: Page, devtools: CDPSession): Promise<boolean> {
  const holdBack = async ({ requestId }: { requestId: string }) => {
    await setTimeout(slowAnswer)
    // The page may have been closed meanwhile.
    await devtools.send('Fetch.continueRequest', { requestId }).catch(() => {})
  }
  // Not `page.route`, which would disable the browser's cache.
  devtools.on('Fetch.requestPaused', holdBack)
  await devtools.send('Fetch.enable', { patterns: [{ urlPattern: '*note.list*' }] })
  const { shownAt, answeredAt } = await visitHome(page)
  await devtools.send('Fetch.disable')
  devtools.off('Fetch.requestPaused', holdBack)
  return shownAt > answeredAt
}
