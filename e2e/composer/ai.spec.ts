import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { openBlog, publish } from '../publishing/blogging.ts'
import { Writer } from './Writer.ts'

test.use({ serviceSettings: { hasDemoModel: true } })

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/')
})

const prompt = (visitor: Visitor) =>
  visitor.page.getByRole('combobox', { name: visitor.text('ai-editor-ask-anything') })

/** Opens the menu, finds a command by its name, and runs it: all with the keyboard. */
async function run(visitor: Visitor, command: string) {
  await visitor.page.keyboard.press('ControlOrMeta+j')
  await expect(prompt(visitor)).toBeFocused()
  await visitor.page.keyboard.type(visitor.text(command))
  await expect(visitor.page.getByRole('option', { selected: true })).toHaveText(visitor.text(command))
  await visitor.page.keyboard.press('Enter')
}

/** The words of the note, without the marks of what is suggested. */
const words = async (writer: Writer) => (await writer.text.innerText()).trim()

const decide = async (visitor: Visitor, decision: string) => {
  await expect(visitor.button('accept')).toBeFocused()
  const accept = await visitor.button('accept').elementHandle()
  const button = visitor.button(decision)
  while (!(await button.evaluate((element) => element === document.activeElement))) {
    await visitor.page.keyboard.press('Tab')
  }
  await visitor.page.keyboard.press('Enter')
  // The next answer may bring another one at once.
  await accept?.waitForElementState('hidden')
}

const undo = (page: Page) => page.keyboard.press('ControlOrMeta+z')

test('a text is corrected word by word, by keyboard alone', { tag: '@phone' }, async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  const written = 'I recieve teh letters.'
  await writer.write(written)
  for (const [decision, result] of [
    ['ai-editor-discard', written],
    ['ai-editor-insert-below', `${written}\n\nI receive the letters.`],
    ['accept', 'I receive the letters.'],
  ] as const) {
    await page.keyboard.press('ControlOrMeta+a')
    await run(visitor, 'ai-editor-fix-spelling-grammar')
    await expect(writer.text.locator('del')).toHaveText('recieve teh')
    await expect(writer.text.locator('ins')).toHaveText('receive the')
    await decide(visitor, decision)
    await expect.poll(() => words(writer)).toBe(result)
    if (decision === 'ai-editor-discard') continue
    await undo(page)
    await expect.poll(() => words(writer)).toBe(written)
    await expect(writer.text, 'the next letters go into the text').toBeFocused()
  }
})

test('every command runs by keyboard alone, and one undo brings back the text from before', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  const written = 'The ferry leaves at nine.'
  await writer.write(written)
  const picture = writer.text.locator('img')
  for (const [place, command, decisions, result] of [
    ['caret', 'ai-editor-generate-mdx-sample', ['accept'], /nine\.\s+A demo model/],
    ['caret', 'ai-editor-generate-markdown-sample', ['ai-editor-discard']],
    ['caret', 'ai-editor-continue-writing', ['ai-editor-try-again', 'accept'], /nine\.\s+A demo model/],
    ['caret', 'ai-editor-add-summary', ['ai-editor-try-again', 'ai-editor-discard']],
    ['caret', 'ai-editor-explain', ['accept'], /nine\.\s+A demo model/],
    ['caret', 'comment', ['reject']],
    ['caret', 'ai-editor-generate-illustration', []],
    ['selection', 'ai-editor-improve-writing', ['accept'], /^The ferry leaves at better nine\.$/],
    ['selection', 'ai-editor-emojify', ['ai-editor-insert-below'], /nine\.\s+The ferry leaves at nine\. ✨$/],
    ['selection', 'ai-editor-make-longer', ['ai-editor-try-again', 'accept'], /nine\. There is more to say/],
    ['selection', 'ai-editor-make-shorter', ['accept'], /^The ferry leaves at$/],
    ['selection', 'ai-editor-simplify-language', ['ai-editor-discard']],
    ['selection', 'comment', ['reject']],
    ['selection', 'ai-editor-generate-illustration', []],
  ] as const) {
    await test.step(`${command} at a ${place}`, async () => {
      await page.keyboard.press('ControlOrMeta+End')
      if (place === 'selection') await page.keyboard.press('Shift+Home')
      await run(visitor, command)
      for (const decision of decisions) await decide(visitor, decision)
      const isDrawn = decisions.length === 0
      if (isDrawn) await expect(picture).toBeVisible()
      if (result) await expect.poll(() => words(writer)).toMatch(result)
      if (isDrawn || result) await undo(page)
      await expect(picture).toBeHidden()
      await expect.poll(() => words(writer)).toBe(written)
    })
  }
})

test('after a question in the middle of a text, people go on writing there', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await writer.write('Before.', 'I recieve teh letters.')
  const caret = async (steps: number) => {
    await page.keyboard.press('End')
    for (let step = 0; step < steps; step++) await page.keyboard.press('ArrowLeft')
  }
  const goOn = async (result: string) => {
    await expect(page.locator('[data-ai-tools]')).toHaveCount(0)
    await page.keyboard.type('!')
    await expect.poll(() => words(writer)).toBe(`Before.\n\n${result}`)
    await undo(page)
  }
  await caret(9)
  await page.keyboard.press('ControlOrMeta+j')
  await expect(prompt(visitor)).toBeFocused()
  await page.keyboard.press('Escape')
  await goOn('I recieve teh! letters.')

  for (const [command, decisions, result] of [
    ['ai-editor-fix-spelling-grammar', ['ai-editor-discard'], 'I recieve teh! letters.'],
    [
      'ai-editor-fix-spelling-grammar',
      ['ai-editor-try-again', 'ai-editor-discard'],
      'I recieve teh! letters.',
    ],
    ['comment', ['reject'], 'I recieve teh! letters.'],
    ['ai-editor-fix-spelling-grammar', ['accept'], 'I receive the letters.!'],
  ] as const) {
    await test.step(`${command}: ${decisions}`, async () => {
      await run(visitor, command)
      for (const decision of decisions) await decide(visitor, decision)
      await goOn(result)
    })
  }
  await undo(page)
  await page.keyboard.type('!')
  await expect
    .poll(() => words(writer), 'undo returns the caret too')
    .toBe('Before.\n\nI recieve teh! letters.')
  await undo(page)
})

test('deciding on an answer leaves people where they write meanwhile', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('I recieve teh letters.', 'After')
  for (const [decision, result] of [
    ['ai-editor-discard', 'I recieve teh letters.\n\nAfter that more'],
    ['accept', 'I receive the letters.\n\nAfter that more that more'],
  ] as const) {
    await page.keyboard.press('ControlOrMeta+Home')
    await run(visitor, 'ai-editor-fix-spelling-grammar')
    await expect(writer.text.locator('ins')).toHaveText('receive the')
    await writer.text.getByText('After').click()
    await page.keyboard.press('End')
    await page.keyboard.type(' that')
    await visitor.button(decision).click()
    await page.keyboard.type(' more')
    await expect.poll(() => words(writer)).toBe(result)
  }
})

test('an answer is written into the note, and only accepting makes it a part of it', {
  tag: '@phone',
}, async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('The ferry leaves at nine.', '')
  // A blank in an empty line opens the menu. What is typed before it appears is for the prompt.
  await page.keyboard.type(' /long 2')
  await expect(prompt(visitor)).toHaveValue('/long 2')
  await page.keyboard.press('Enter')
  const answer = writer.text.locator('[data-ai-leaf]').first()
  await expect(answer).toHaveText('Section 1')
  await writer.send()
  await expect(visitor.button('send').last(), 'nothing is sent while an answer arrives').toBeVisible()
  await expect(visitor.message('decide-on-ai-text')).toBeVisible()
  await expect(page.locator('[data-ai-decision]')).toBeFocused()

  await page.keyboard.press('Escape')
  await expect(visitor.button('accept'), 'what was written so far waits').toBeFocused()
  await page.reload()
  await writer.begin()
  // What was typed behind a space is in the note again, as after all other ways out of the menu.
  await expect(writer.text, 'the draft has none of it').toHaveText(
    /^The ferry leaves at nine\.\s*\/long 2\s*$/,
  )
})

test('an answer that waits stays when people begin a line with a space, or press Ctrl+J again', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await writer.write('I recieve teh letters.', '')
  await page.keyboard.press('ControlOrMeta+Home')
  await run(visitor, 'ai-editor-fix-spelling-grammar')
  const corrected = writer.text.locator('ins')
  await expect(corrected).toHaveText('receive the')
  await writer.text.locator('p').last().click()
  await page.keyboard.type(' so far')
  await expect(writer.text.locator('p').last()).toHaveText(' so far', { useInnerText: true })
  await page.keyboard.press('ControlOrMeta+j')
  await expect(visitor.button('accept')).toBeFocused()
  await page.keyboard.press('Enter')
  await expect(corrected).toHaveCount(0)
  await expect(writer.text).toContainText('I receive the letters.')
})

test('a request is there again after a look into the note', { tag: '@phone' }, async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('The ferry leaves at nine.')
  await page.keyboard.press('ControlOrMeta+j')
  await prompt(visitor).pressSequentially('Explain language')
  await writer.text.getByText('ferry').click()
  await expect(prompt(visitor)).toBeHidden()
  await page.keyboard.press('ControlOrMeta+j')
  await expect(prompt(visitor)).toHaveValue('Explain language')

  await prompt(visitor).fill('summ')
  await writer.text.getByText('ferry').click()
  await expect(prompt(visitor)).toBeHidden()
  await page.keyboard.press('ControlOrMeta+j')
  await expect(prompt(visitor), 'nobody searches for the same command again').toHaveValue('')
})

test('a paragraph that was typed behind a space is sent with its note, by one click', {
  tag: '@phone',
}, async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('Dear Ben,', '')
  const paragraph = 'My heart is fine, and the garden grows. '.repeat(8).trim()
  await page.keyboard.type(` ${paragraph}`)
  await expect(prompt(visitor)).toHaveValue(paragraph)
  await visitor.button('send').last().click({ delay: 100 })
  await expect(writer.card('Dear Ben,')).toContainText(paragraph)
})

test('a long answer is followed to its end, and the buttons to accept it do not cover that', {
  tag: '@phone',
}, async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('The ferry leaves at nine.', '')
  await page.keyboard.type(' /long 1')
  await page.keyboard.press('Enter')
  await expect(visitor.button('accept')).toBeFocused()
  const end = async () => (await writer.text.locator('[data-ai-leaf]').last().boundingBox())?.y ?? 0
  const decisions = async () => (await page.locator('[data-ai-result-toolbar]').boundingBox())?.y ?? 0
  await expect.poll(async () => (await end()) + 24 < (await decisions())).toBe(true)
})

test('people who begin a line with a space and write on lose no words to the AI', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await writer.write('- oats')
  await page.keyboard.type('\n  - coarse ones\n\n then salt\nand butter\n    G   Am\nfor two\n C\nor three', {
    delay: 30,
  })
  await expect(writer.text).toHaveText(
    /oats\s+- coarse ones\s* then salt\s*and butter {4}G {3}Am\s*for two C\s*or three/,
  )
  await expect(visitor.button('accept')).toBeHidden()

  await page.keyboard.type('\n then sugar\n')
  await expect(visitor.button('accept')).toBeFocused()
  await page.keyboard.type('a')
  await expect(visitor.button('accept'), 'a key takes no finished answer away').toBeFocused()
  await page.keyboard.press('Escape')
  await expect(visitor.button('accept')).toBeHidden()

  await page.keyboard.press('ControlOrMeta+j')
  await expect(prompt(visitor)).toBeFocused()
  await page.keyboard.type('/long 1\n', { delay: 30 })
  await expect(page.getByRole('status').filter({ hasText: visitor.text('writing') })).toBeFocused()
  await page.keyboard.type('x')
  await expect(visitor.button('accept'), 'a question to the AI is no part of the note').toBeVisible()
})

test('a paragraph that began with a space returns to the note when the AI is closed', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await writer.write('Dear Anna,', '')
  await page.keyboard.type(' The summer was long.')
  await expect(prompt(visitor)).toHaveValue('The summer was long.')
  await page.keyboard.press('Escape')
  await expect(writer.text).toHaveText(/^Dear Anna,\s*The summer was long\.$/)

  // Unlike what was meant for the AI.
  await page.keyboard.press('Enter')
  await page.keyboard.press('ControlOrMeta+j')
  await page.keyboard.type('Make it funny')
  await expect(prompt(visitor)).toHaveValue('Make it funny')
  await page.keyboard.press('Escape')
  await expect(prompt(visitor)).toBeHidden()
  await expect(writer.text).toHaveText(/^Dear Anna,\s*The summer was long\.\s*$/)
})

test('Escape closes a menu beside the editor, and no finished answer', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('Beans #garden')
  await page.keyboard.press('Escape')
  await writer.send()
  await writer.write('The ferry leaves at nine.')
  await page.keyboard.press('ControlOrMeta+j')
  await page.keyboard.type('/long 1\n', { delay: 30 })
  await expect(visitor.button('accept')).toBeFocused()
  await page.getByRole('treeitem', { name: 'garden' }).click({ button: 'right' })
  await expect(page.getByRole('menu')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('menu')).toBeHidden()
  await expect(visitor.button('accept')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(visitor.button('accept')).toBeHidden()
})

test('the menu of blocks opens the AI each time', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('Before')
  for (const _ of ['first', 'second']) {
    await page.keyboard.type(' /AI')
    await page.keyboard.press('Enter')
    await expect(prompt(visitor)).toBeFocused()
    await page.keyboard.press('Escape')
    await expect(writer.text).toBeFocused()
  }
})

test('what goes wrong is said, and the note stays as it was', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('The ferry leaves at nine.')
  await page.keyboard.press('ControlOrMeta+j')
  await page.keyboard.type('/fail 500')
  await page.keyboard.press('Enter')
  const notice = page.getByRole('alert').filter({ hasText: 'AI could not complete this action' })
  await expect(notice).toBeVisible()
  await expect(notice.getByRole('link', { name: 'AI settings' })).toBeVisible()
  await writer.text.click()
  await page.keyboard.press('ControlOrMeta+j')
  await expect(prompt(visitor), 'people ask again').toHaveValue('/fail 500')
  await page.keyboard.press('Enter')
  await expect(notice).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(notice).toBeHidden()
  await expect(writer.text).toHaveText('The ferry leaves at nine.')
})

test('when the AI fails for a post on the blog, its settings open', async ({ page, visitor }) => {
  const slug = await openBlog(page)
  await page.goto(`/@${slug}/n/${await publish(page, 'The ferry leaves at nine.')}`)
  await visitor.button('edit').click()
  await expect(page.locator('[data-slate-editor]')).toBeFocused()
  await page.keyboard.press('Control+End')
  await page.keyboard.press('ControlOrMeta+j')
  await page.keyboard.type('/fail 500')
  await page.keyboard.press('Enter')
  await page.getByRole('link', { name: 'AI settings' }).click()
  await expect(page.getByRole('dialog', { name: visitor.text('settings') })).toBeVisible()
})

test('the AI explains and comments, and its answer can take the place of the text', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await writer.write('The ferry leaves at nine.')
  await run(visitor, 'comment')
  await decide(visitor, 'reject')
  await expect(writer.text.locator('[data-comments]')).toHaveCount(0)
  await run(visitor, 'comment')
  await decide(visitor, 'accept')
  await expect(writer.text.locator('[data-comments]')).toHaveText('The ferry leaves at nine.')

  await run(visitor, 'comment')
  await expect(visitor.button('reject')).toBeVisible()
  await writer.text.locator('[data-comments]').click()
  await page.locator('.discussion-popover').getByRole('textbox').last().click()
  await page.keyboard.type('At ten')
  await page.keyboard.press('Enter')
  await expect(visitor.button('reject'), 'an answer accepts the comment').toBeHidden()
  await expect(page.getByText('No visible changes were generated')).toBeHidden()
  await page.keyboard.press('Escape')
  await expect(writer.text).toBeFocused()

  // Corrected on its own, a text takes a question in one's own words, whose answer the menu shows.
  await page.keyboard.press('ControlOrMeta+a')
  await page.keyboard.press('ControlOrMeta+j')
  await page.keyboard.type('/think')
  await page.keyboard.press('Enter')
  const answer = page.getByRole('region', { name: visitor.text('ai-editor-answer') })
  await expect(answer).toHaveText('I have thought about it.')
  await expect(writer.text).toHaveText('The ferry leaves at nine.')
  await decide(visitor, 'accept')
  await expect(writer.text).toHaveText('I have thought about it.')
  await undo(page)
  await expect(writer.text).toHaveText('The ferry leaves at nine.')
})

test('a note is not sent while the AI is thinking about it', { tag: '@phone' }, async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('The ferry leaves at nine.')
  await page.keyboard.press('ControlOrMeta+a')
  await page.keyboard.press('ControlOrMeta+j')
  await page.keyboard.type('/wait 60')
  await page.keyboard.press('Enter')
  await expect(visitor.button('stop')).toBeVisible()
  // As those do who press it twice.
  await page.keyboard.press('Enter')
  await visitor.button('send').last().click()
  await expect(visitor.button('stop')).toBeFocused()
  await page.keyboard.press('Enter')
  await expect(page.getByText('No visible changes were generated')).toBeVisible()
  await expect(writer.text).toHaveText('The ferry leaves at nine.')
})

test('a note whose spelling is right can be sent, though the AI says that it has changed nothing', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  for (const [text, send] of [
    ['The ferry leaves at nine.', () => visitor.button('send').last().click()],
    ['It comes back at ten.', () => writer.send()],
  ] as const) {
    await writer.write(text)
    await page.keyboard.press('ControlOrMeta+a')
    await run(visitor, 'ai-editor-fix-spelling-grammar')
    await expect(page.getByRole('button', { name: 'Try again' })).toBeFocused()
    await send()
    await expect(writer.card(text)).toBeVisible()
    await expect(page.getByText('No visible changes were generated')).toBeHidden()
  }
})

test('an illustration is drawn as somebody wishes', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  const prompts: string[] = []
  page.on('request', (request) => {
    if (request.url().endsWith('/api/ai/image')) prompts.push(request.postDataJSON().prompt)
  })
  await writer.write('Tomatoes like warm walls.')
  await run(visitor, 'ai-editor-generate-illustration')
  await expect(writer.text.locator('img')).toHaveCount(1)
  await page.keyboard.type(' Much.')
  await expect(writer.text.locator('p').first(), 'writing goes on above').toHaveText(
    'Tomatoes like warm walls. Much.',
  )
  await page.keyboard.press('ControlOrMeta+j')
  await page.keyboard.type('watercolour')
  await expect(page.getByRole('option', { selected: true }), 'Enter sends the words').toHaveCount(0)
  await page.getByRole('option', { name: visitor.text('ai-editor-generate-illustration') }).click()
  await expect(writer.text.locator('img')).toHaveCount(2)
  expect(prompts.map((prompt) => /Creative direction.*/.exec(prompt)?.[0])).toEqual([
    undefined,
    'Creative direction from the user: watercolour',
  ])
})

test('a picture that comes after its note was sent stays out of the next one', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('Tomatoes like warm walls.')
  const sent = Promise.withResolvers<void>()
  await page.route('**/api/ai/image', async (route) => {
    await sent.promise
    await route.continue()
  })
  await run(visitor, 'ai-editor-generate-illustration')
  await expect(page.getByText(visitor.text('generating-image'))).toBeVisible()
  await visitor.button('send').last().click()
  await expect(writer.text).not.toContainText('Tomatoes')
  sent.resolve()
  await expect(visitor.message('image-insert-unavailable')).toBeVisible()
  await expect(writer.text.locator('img')).toHaveCount(0)
})

test('an answer that breaks off leaves what was written to decide on', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('One.', '')
  await page.keyboard.type(' /break')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alert').getByRole('button', { name: 'Retry' })).toBeFocused()
  await page.keyboard.press('Escape')
  await expect.poll(() => words(writer), 'the line may have been meant for the note').toBe('One.\n\n /break')
})

test('a correction that the model cut off leaves no half of it in the note', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('One is fien.', 'I recieve teh letters.', 'Three is fien.')
  const answer = [
    { type: 'text-start', id: 'a' },
    { type: 'text-delta', id: 'a', delta: 'One is fine.\n\nI receive' },
    { type: 'finish', finishReason: 'length' },
    { type: 'error', errorText: 'The answer is too long.' },
  ]
  await page.route('**/api/ai/command', (route) =>
    route.fulfill({
      contentType: 'text/event-stream',
      body: answer.map((event) => `data: ${JSON.stringify(event)}\n\n`).join(''),
    }),
  )
  await page.keyboard.press('ControlOrMeta+a')
  await run(visitor, 'ai-editor-fix-spelling-grammar')
  await expect(page.getByText(visitor.text('ai-editor-cut-off'))).toBeVisible()
  await expect(writer.text.locator('ins, del')).toHaveCount(0)
  await page.unroute('**/api/ai/command')
  await page.getByRole('button', { name: 'Retry' }).click()
  await decide(visitor, 'accept')
  await expect.poll(() => words(writer)).toBe('One is fien.\n\nI receive the letters.\n\nThree is fien.')
})

test('what the AI writes beside selected words goes behind them', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await writer.write('Beans and peas')
  const request = page.getByRole('textbox', { name: visitor.text('generate-with-ai') })
  // The panel comes after the notes.
  await expect(async () => {
    await page.keyboard.press('Shift+Home')
    await page.keyboard.press('ControlOrMeta+Shift+j')
    await expect(request).toBeFocused({ timeout: 2000 })
  }).toPass()
  await page.keyboard.type('Go on')
  await page.keyboard.press('Enter')
  await expect(page.getByText('repeat your words: "Go on"')).toBeVisible()
  await visitor.button('accept').click()
  await expect.poll(() => words(writer)).toMatch(/^Beans and peas\n\nI am a .*"Go on"/)
  await expect(writer.text).toBeFocused()
})
