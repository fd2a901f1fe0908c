// Opens a note of 100 KB in the composer, types in it and compares the editor with its budgets.
import { chromium } from '@playwright/test'
import type { CommentThread } from '../../../src/contracts/notes/comment.ts'
import { chromiumLaunch } from '../../chromium.ts'
import { taskLengths } from '../feed/taskLengths.ts'
import { percentile } from '../percentile.ts'
import { report } from '../report.ts'
import { keyWork } from './keyWork.ts'
import { longNote } from './longNote.ts'
import { servePage } from './servePage.ts'

/** A table of 40 rows and 31 columns. */
const table = [
  `${'| head '.repeat(31)}|`,
  `${'| --- '.repeat(31)}|`,
  ...Array.from({ length: 39 }, () => `${'| cell '.repeat(31)}|`),
].join('\n')

/** Fifty threads on words all over a note, as the service sends them. */
function threadsIn(note: string): CommentThread[] {
  const places = [...note.matchAll(/\b[a-z]+ [a-z]+ [a-z]+ [a-z]+\b/g)]
  const createdAt = new Date().toISOString()
  return Array.from({ length: 50 }, (_, index) => ({
    id: `thread${index}`,
    messages: [],
    createdAt,
    resolvedAt: null,
    anchorText: places[Math.floor((index * places.length) / 50)]?.[0] ?? null,
    anchor: null,
  }))
}

const server = await servePage(import.meta.dirname, `${process.cwd()}/.cache/bench`)
const browser = await chromium.launch(chromiumLaunch())
try {
  const page = await browser.newPage({ viewport: { width: 1280, height: 800 } })
  await page.goto(server.address)
  await page.waitForFunction(() => window.bench)
  const note = longNote(100 * 1024)
  await page.route(/comment\.list/, (route) =>
    route.fulfill({ json: [{ result: { data: { json: threadsIn(note) } } }] }),
  )
  const open = (markdown: string) => page.evaluate((markdown) => window.bench?.open(markdown) ?? 0, markdown)

  const longestTask = async (act: () => Promise<void>) => Math.max(...(await taskLengths(browser, page, act)))

  async function typeAt(name: string, share: number, limit?: number) {
    await page.evaluate((share) => window.bench?.placeCaret(share), share)
    await page.waitForTimeout(400)
    const longTask = await longestTask(async () => {
      const times = await keyWork(page)
      report(`Typing ${name}, half of the keys`, percentile(times, 50))
      report('  95 % of the keys', percentile(times, 95), limit)
    })
    report('  longest task', longTask, limit && 50)
  }

  report('Opening, first note of a page', await open(note), 300)
  report('Opening, next note', await open(note), 300)
  await page.evaluate(() => window.bench?.whole())
  await typeAt('at its start', 0, 16)
  await typeAt('at its middle', 0.5, 16)
  await typeAt('at its end', 1, 16)
  await page.evaluate(() => window.bench?.showMascot())
  await typeAt('at its middle, beside the mascot', 0.5, 16)

  await page.keyboard.press('ControlOrMeta+Shift+ArrowLeft')
  await page.getByRole('button', { name: 'Suggest edits' }).click()
  await typeAt('suggestions', 0.5, 20)

  const moving = await longestTask(async () => {
    for (let step = 0; step < 200; step++) {
      await page.mouse.move(400 + (step % 7) * 60, 100 + ((step * 37) % 640))
      if (step % 20 === 19) await page.mouse.wheel(0, -700)
    }
  })
  report('Moving the pointer over blocks, longest task', moving, 50)

  await page.keyboard.press('ControlOrMeta+a')
  await page.waitForTimeout(1000)
  const scrolling = await longestTask(async () => {
    for (let step = 0; step < 60; step++) {
      await page.mouse.wheel(0, -400)
      await page.waitForTimeout(30)
    }
  })
  report('Scrolling with all selected, longest task', scrolling, 50)

  await open(table)
  await typeAt('in a table of 40 × 31 cells', 0.5)
} finally {
  await browser.close()
  await server.close()
}
