// Types, scrolls and stops during long answers and in a long conversation, and has one written into a long note.
import { chromium, type Page } from '@playwright/test'
import { buildClient } from '../../buildClient.ts'
import { chromiumLaunch } from '../../chromium.ts'
import { longNote } from '../editor/longNote.ts'
import { openPage } from '../feed/openPage.ts'
import { seededService } from '../feed/seededService.ts'
import { taskLengths } from '../feed/taskLengths.ts'
import { report } from '../report.ts'
import { addConversation } from './longConversation.ts'

const long = { count: 2000, megabytes: 10 }
let title = ''

await buildClient()
const service = await seededService([longNote(100 * 1024)], async (database, userId) => {
  title = await addConversation(database, userId, long)
})
const browser = await chromium.launch(chromiumLaunch())

const field = (page: Page) => page.getByRole('textbox', { name: /Ask about your notes/ })

async function ask(page: Page, text: string) {
  await field(page).fill(text)
  await field(page).press('Enter')
}

/** Types and scrolls up and down for some seconds. */
async function use(page: Page) {
  await page.mouse.move(640, 300)
  for (let turn = 0; turn < 60; turn++) {
    await field(page).press('a')
    await page.mouse.wheel(0, turn % 20 < 14 ? -400 : 600)
    await page.waitForTimeout(40)
  }
}

async function measure(name: string, page: Page, act: () => Promise<void>) {
  report(`  longest task ${name}`, Math.max(...(await taskLengths(browser, page, act))), 50)
}

try {
  const { page } = await openPage(browser, service)
  await page.goto('/ai')
  await field(page).waitFor()
  await page.waitForTimeout(2000)

  console.log('An answer of 100 KB')
  await ask(page, '/long 100')
  await measure('while typing and scrolling', page, () => use(page))
  await page.getByRole('button', { name: 'Send', exact: true }).waitFor({ timeout: 60_000 })
  await ask(page, '/long 100')
  await page.waitForTimeout(1500)
  // Found before: looking for it by its role would be the longest task.
  const stop = await page.getByRole('button', { name: 'Stop' }).elementHandle()
  await measure('at a stop', page, async () => {
    await stop?.click()
    await page.waitForTimeout(1000)
  })

  console.log('A question of 200 KB')
  await page.getByRole('button', { name: 'New conversation' }).first().click()
  await field(page).evaluate((element, text) => {
    element.focus()
    document.execCommand('insertText', false, text)
  }, 'words and more words '.repeat(10_000))
  await field(page).press('Enter')
  await page.waitForTimeout(3000)
  await measure('while typing and scrolling', page, () => use(page))

  console.log(`A conversation of ${long.count} messages and ${long.megabytes} MB`)
  await page.getByRole('button', { name: 'Conversations' }).first().click()
  await page.getByRole('button', { name: title, exact: true }).click()
  await page.getByText(`Answer ${long.count}`).first().waitFor()
  await page.waitForTimeout(2000)
  await measure('while typing and scrolling', page, () => use(page))

  console.log('An answer of 20 KB into a note of 100 KB')
  await page.goto('/')
  await page.getByRole('button', { name: 'More', exact: true }).last().click()
  await page.getByRole('menuitem', { name: 'Edit', exact: true }).click()
  // Until all of the note is parsed, which waits for idle moments.
  await page.waitForTimeout(8000)
  await page.locator('[data-slate-editor][contenteditable="true"]').last().locator('h3').first().click()
  await page.keyboard.press('End')
  await page.keyboard.press('ControlOrMeta+j')
  await page.getByRole('combobox', { name: /Ask AI/ }).fill('/long 20')
  await page.keyboard.press('Enter')
  await page.locator('[data-ai-leaf]').first().waitFor()
  await measure('while it is written', page, () =>
    page.locator('[data-ai-review-state="pending"]').waitFor({ timeout: 60_000 }),
  )
} finally {
  await browser.close()
  service.close()
}
