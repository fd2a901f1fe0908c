import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from '@playwright/test'
import { chromiumLaunch } from '../../tools/chromium.ts'
import { expect, newAccount, test } from '../accounts/journey.ts'
import { Visitor } from '../accounts/Visitor.ts'
import { callElsewhere } from '../notes/writing.ts'

// The contexts of other journeys keep their databases in memory, where this can't fail.
test('the application opens again after long notes, in a browser that stores on disk', async ({
  service,
}) => {
  const profile = mkdtempSync(join(tmpdir(), 'quenzo-profile-'))
  const options = { ...chromiumLaunch(), baseURL: service.origin, locale: 'en-US' }
  const context = await chromium.launchPersistentContext(profile, options)
  try {
    const page = await context.newPage()
    await new Visitor(page, 'en').register(newAccount())
    for (let note = 0; note < 20; note++) {
      await callElsewhere(page, 'note.create', { content: `Note ${note} ${'word '.repeat(30_000)}` })
    }
    for (let visit = 0; visit < 3; visit++) {
      await page.goto('/')
      await expect(page.getByRole('article').first()).toBeVisible()
      // The list is stored once the page has nothing else to do.
      await page.waitForTimeout(2000)
    }
  } finally {
    await context.close()
    rmSync(profile, { recursive: true, force: true })
  }
})
