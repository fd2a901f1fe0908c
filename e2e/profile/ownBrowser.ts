import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type BrowserContext, chromium } from '@playwright/test'
import { test as base, expect } from '../accounts/journey.ts'
import { Visitor } from '../accounts/Visitor.ts'
import { errorsOf } from '../fixtures.ts'
import { withMicrophone } from '../microphone.ts'

interface OwnBrowser {
  /**
   * Opens a browser with a profile on disk, and closes it first if it is open. The contexts of other journeys keep all in memory,
   * and nobody has lived in them.
   */
  openBrowser: () => Promise<Visitor>
}

export const test = base.extend<OwnBrowser>({
  async openBrowser({ baseURL, language, viewport, expectedErrors }, use) {
    const profile = mkdtempSync(join(tmpdir(), 'quenzo-profile-'))
    const errors: string[][] = []
    let context: BrowserContext | undefined
    await use(async () => {
      await context?.close()
      context = await chromium.launchPersistentContext(profile, {
        ...withMicrophone,
        baseURL,
        viewport,
        locale: language,
        permissions: ['microphone'],
      })
      const [page = await context.newPage()] = context.pages()
      errors.push(errorsOf(page))
      return new Visitor(page, language)
    })
    await context?.close()
    rmSync(profile, { recursive: true, force: true })
    const isExpected = (text: string) => expectedErrors.some((expected) => expected.test(text))
    expect(errors.flat().filter((text) => !isExpected(text))).toEqual([])
  },
})

export { expect }
