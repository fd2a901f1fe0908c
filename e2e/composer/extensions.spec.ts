import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { readElsewhere, writeElsewhere } from '../notes/writing.ts'
import { Writer } from './Writer.ts'

test.beforeEach(({ visitor, account }) => visitor.register(account))

const note = `Hello ;you

- Milk

| Name |
| --- |
| Ann  |

A **big** dog

See [our sight](https://example.com)

The weather is`

/** What such programs do, the words that they select in the text or place the caret behind, and what they insert there. */
const ways = [
  { way: 'a text expander', replace: ';you', by: ['Ben'] },
  { way: 'one that deletes the abbreviation first', replace: 'Ben', by: ['', 'Benjamin'] },
  { way: 'a template of several lines', behind: 'Benjamin', by: [',\nhow are you?\nYours'] },
  { way: 'a template in a list', behind: 'Milk', by: ['\nBread'] },
  { way: 'an addition in a cell', behind: 'Ann', by: ['a'] },
  { way: 'a correction of bold words', replace: 'big', by: ['huge'] },
  { way: 'a correction in a link', replace: 'sight', by: ['site'] },
  { way: 'dictation at the end', behind: 'The weather is', by: [' fine', ' today'] },
]

const saved = `Hello Benjamin,

how are you?

Yours

- Milk
- Bread

| Name |
| --- |
| Anna |

A **huge** dog

See [our site](https://example.com)

The weather is fine today.`

/** Runs a script beside those of the page, as browser extensions do. */
async function actAsExtension(page: Page) {
  const session = await page.context().newCDPSession(page)
  const { frameTree } = await session.send('Page.getFrameTree')
  const world = await session.send('Page.createIsolatedWorld', { frameId: frameTree.frame.id })
  return async <Input>(script: (input: Input) => void, input: Input) => {
    const expression = `(${script})(${JSON.stringify(input)})`
    const { exceptionDetails } = await session.send('Runtime.evaluate', {
      expression,
      contextId: world.executionContextId,
    })
    expect(exceptionDetails).toBeUndefined()
  }
}

function change({ replace, behind = '', by }: { replace?: string; behind?: string; by: string[] }) {
  const words = replace ?? behind
  const [text] = [...document.querySelectorAll('[data-slate-editor][contenteditable="true"]')].slice(-1)
  const walker = document.createTreeWalker(text as Element, NodeFilter.SHOW_TEXT)
  while (walker.nextNode()?.nodeValue?.includes(words) === false);
  const node = walker.currentNode
  const start = node.nodeValue?.indexOf(words) ?? 0
  const end = start + words.length
  getSelection()?.setBaseAndExtent(node, replace ? start : end, node, end)
  for (const word of by) document.execCommand(word ? 'insertText' : 'delete', false, word)
}

test('words that browser extensions insert are in the note as they are on the screen', async ({
  page,
  visitor,
}) => {
  const id = await writeElsewhere(page, note)
  await page.goto('/')
  const writer = new Writer(visitor)
  const card = writer.card('The weather')
  await writer.choose(card, visitor.text('edit'))
  await expect(writer.text).toContainText('The weather')
  await writer.text.click()
  const run = await actAsExtension(page)
  for (const way of ways) await run(change, way)
  await page.keyboard.type('.')
  await expect(writer.text).toContainText('Bread')
  const shown = await writer.text.innerText()
  await writer.send()
  await expect(visitor.message('update-successfully')).toBeVisible()
  expect(await readElsewhere(page, id)).toBe(saved)

  await page.reload()
  await writer.choose(card, visitor.text('edit'))
  await expect.poll(() => writer.text.innerText()).toBe(shown)
})

test('a note that begins with words of an extension is saved', async ({ page, visitor }) => {
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.begin()
  const run = await actAsExtension(page)
  await run(() => document.execCommand('insertText', false, 'Kind regards'), undefined)
  await page.keyboard.type(', Anna')
  await writer.send()
  await expect(page.getByRole('article')).toHaveText(/Kind regards, Anna/)
})
