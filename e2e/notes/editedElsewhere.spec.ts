import { expect, test } from '../accounts/journey.ts'
import { Writer } from '../composer/Writer.ts'
import { openNote, openText } from './openNote.ts'
import { callElsewhere, changeElsewhere, deleteElsewhere, readElsewhere, writeElsewhere } from './writing.ts'

test.use({ expectedErrors: [/Failed to (load resource|send content)/] })

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('an editor that was left open overwrites nothing that was written elsewhere', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  const id = await writeElsewhere(page, 'Buy bread')
  await page.goto('/')
  await openNote(visitor, 'Buy bread')
  await page.waitForLoadState('networkidle')
  await page.keyboard.type(' and butter')
  await changeElsewhere(page, { id, content: 'Buy bread, flour and yeast' })
  await writer.send()
  await expect(visitor.message('note-changed-elsewhere')).toBeVisible()
  await expect(openText(page)).toHaveText('Buy bread, flour and yeast')
  expect(await readElsewhere(page, id)).toBe('Buy bread, flour and yeast')

  await visitor.button('open-draft').click()
  await expect(openText(page)).toHaveText('Buy bread and butter')
  await writer.send()
  await expect(openText(page)).toBeHidden()
  expect(await readElsewhere(page, id)).toBe('Buy bread and butter')
})

test('words for a note that was changed elsewhere stay together, also if it is still loading', {
  tag: '@phone',
}, async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  const id = await writeElsewhere(page, 'Buy bread')
  await page.goto('/')
  const { promise: isLoaded, resolve: load } = Promise.withResolvers<void>()
  await page.route(/note\.get/, async (route) => {
    await isLoaded
    await route.continue()
  })
  await openNote(visitor, 'Buy bread')
  await changeElsewhere(page, { id, content: 'Buy flour' })
  await page.keyboard.press('Home')
  await page.keyboard.type('Ben ')
  const answered = page.waitForResponse(/note\.get/)
  load()
  await (await answered).finished()
  await page.waitForTimeout(300)
  await page.keyboard.type('and Lea: ')
  await writer.send()
  await expect(openText(page)).toHaveText('Buy flour')
  await visitor.button('open-draft').click()
  await expect(openText(page)).toHaveText('Ben and Lea: Buy bread')
})

test('what is added to a list goes with what was ticked and added elsewhere meanwhile', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  const id = await writeElsewhere(page, '- [ ] Milk\n- [ ] Bread')
  await page.goto('/')
  await openNote(visitor, 'Bread')
  await page.waitForLoadState('networkidle')
  await page.keyboard.type(' and cheese')
  await changeElsewhere(page, { id, content: '- [x] Milk\n- [ ] Bread\n- [ ] Jam' })
  await page.route(/note\.update/, (route) => route.abort())
  await writer.send()
  await expect(visitor.message('changes-not-saved')).toBeVisible()
  await page.unroute(/note\.update/)
  await writer.send()
  await expect(openText(page)).toBeHidden()
  expect(await readElsewhere(page, id)).toBe('- [x] Milk\n- [ ] Bread and cheese\n- [ ] Jam')
})

test('two people who tick off a list at the same moment undo nothing of each other', async ({
  page,
  visitor,
}) => {
  const id = await writeElsewhere(page, '- [ ] Milk\n- [ ] Bread')
  await page.goto('/')
  // After this page has read the note.
  await page.route(
    /note\.update/,
    async (route) => {
      await changeElsewhere(page, { id, content: '- [x] Milk\n- [ ] Bread' })
      await route.continue()
    },
    { times: 1 },
  )
  const tasks = new Writer(visitor).card('Bread').getByRole('checkbox')
  await tasks.last().click()
  await expect(tasks.first()).toBeChecked()
  expect(await readElsewhere(page, id)).toBe('- [x] Milk\n- [x] Bread')
})

test('an open note without changes is shown as it is once its window is shown again', async ({
  page,
  visitor,
}) => {
  const id = await writeElsewhere(page, 'Buy bread')
  await page.goto('/')
  await openNote(visitor, 'Buy bread')
  await page.waitForLoadState('networkidle')
  await changeElsewhere(page, { id, content: 'Buy flour' })
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange', { bubbles: true })))
  await expect(openText(page)).toHaveText('Buy flour')
})

test('words for a note that went to the recycle bin meanwhile restore it', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  const id = await writeElsewhere(page, 'Buy bread')
  await page.goto('/')
  await openNote(visitor, 'Buy bread')
  await page.waitForLoadState('networkidle')
  await callElsewhere(page, 'note.trash', { id })
  await page.keyboard.type(' and butter')
  await writer.send()
  const question = page.getByRole('dialog', { name: visitor.text('this-note-is-in-the-trash') })
  await question.getByRole('button', { name: visitor.text('restore') }).click()
  await expect(writer.card('Buy bread and butter')).toBeVisible()
})

test('words for a note that was deleted for good are there once, though the answer was lost', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  const id = await writeElsewhere(page, 'Buy bread')
  await page.goto('/')
  await openNote(visitor, 'Buy bread')
  await page.waitForLoadState('networkidle')
  await deleteElsewhere(page, id)
  await page.keyboard.type(' and butter')
  let isConnected = true
  await page.route(/note\.(create|get)/, async (route) => {
    if (route.request().url().includes('note.create')) {
      await route.fetch()
      isConnected = false
    }
    return isConnected ? route.continue() : route.abort()
  })
  await writer.send()
  await visitor.button('save-as-new-note').click()
  await expect(visitor.message('changes-not-saved')).toBeVisible()
  await page.unroute(/note\.(create|get)/)
  await writer.send()
  await visitor.button('save-as-new-note').click()
  await expect(openText(page)).toBeHidden()
  await page.reload()
  await expect(writer.card('Buy bread and butter')).toHaveCount(1)
})

test('after a save whose answer was lost, the next one goes on from it', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  const id = await writeElsewhere(page, 'Buy bread')
  await page.goto('/')
  await openNote(visitor, 'Buy bread')
  await page.route(
    /note\.update/,
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    // The page saves once more by itself.
    { times: 2 },
  )
  await page.keyboard.type(' and butter')
  await writer.send()
  await expect(visitor.message('changes-not-saved')).toBeVisible()
  await page.keyboard.type(', and jam')
  await writer.send()
  await expect(openText(page)).toBeHidden()
  expect(await readElsewhere(page, id)).toBe('Buy bread and butter, and jam')
})

test('a recycle bin that was left open deletes no note that was restored elsewhere', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  const id = await writeElsewhere(page, 'Buy bread')
  await callElsewhere(page, 'note.trash', { id })
  await page.goto('/trash')
  // As late as can be: the list may load once more, and would know.
  await page.route(/note\.purge/, async (route) => {
    await callElsewhere(page, 'note.restore', { id })
    await route.continue()
  })
  await writer.choose(writer.card('Buy bread'), visitor.text('delete'))
  await visitor.button('delete-note-only').click()
  await expect(visitor.message('note-not-in-trash')).toBeVisible()
  await visitor.button('cancel').click()
  await expect(writer.card('Buy bread')).toBeHidden()
  expect(await readElsewhere(page, id)).toBe('Buy bread')
})

for (const isChanged of [false, true]) {
  test(`a note that is closed while it is being sent ${isChanged ? 'keeps its words as a draft if it has changed' : 'is saved'}`, async ({
    page,
    visitor,
  }) => {
    const writer = new Writer(visitor)
    const id = await writeElsewhere(page, 'Buy bread')
    await page.goto('/')
    const { promise: isLoaded, resolve: load } = Promise.withResolvers<void>()
    await page.route(/note\.get/, async (route) => {
      await isLoaded
      await route.continue()
    })
    await openNote(visitor, 'Buy bread')
    await page.keyboard.type(' and butter')
    await writer.send()
    await page.keyboard.press('Escape')
    await expect(openText(page)).toBeHidden()
    if (isChanged) await changeElsewhere(page, { id, content: 'Buy flour' })
    load()
    if (!isChanged) return expect.poll(() => readElsewhere(page, id)).toBe('Buy bread and butter')

    await expect(visitor.message('note-changed-elsewhere')).toBeVisible()
    await openNote(visitor, 'Buy flour')
    await visitor.button('open-draft').click()
    await expect(openText(page)).toHaveText('Buy bread and butter')
    await visitor.button('back-to-note').click()
    await visitor.button('open-draft').click()
    await expect(page.getByRole('status').getByText(visitor.text('changes-not-sent-yet'))).toBeVisible()
  })
}

test('a note whose ticks are still on their way can be edited at once', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  const id = await writeElsewhere(page, '- [ ] Bread\n- [ ] Milk')
  await page.goto('/')
  await page.route(/note\.(get|update)/, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 500))
    await route.continue()
  })
  const tasks = writer.card('Bread').getByRole('checkbox')
  for (const index of [0, 1]) await tasks.nth(index).click()
  await openNote(visitor, 'Milk')
  await page.keyboard.type(' and butter')
  await writer.send()
  await expect(openText(page)).toBeHidden()
  expect(await readElsewhere(page, id)).toBe('- [x] Bread\n- [x] Milk and butter')
})

test('closing the page asks while a change of a note is on its way', async ({ page, visitor }) => {
  const id = await writeElsewhere(page, '- [ ] Buy bread')
  await page.goto('/')
  const { promise: isAnswered, resolve: answer } = Promise.withResolvers<void>()
  await page.route(/note\.get/, async (route) => {
    await isAnswered
    await route.continue()
  })
  await new Writer(visitor).card('Buy bread').getByRole('checkbox').click()
  const question = page.waitForEvent('dialog')
  const closing = page.close({ runBeforeUnload: true })
  expect((await question).type()).toBe('beforeunload')
  await (await question).dismiss()
  await closing
  answer()
  await expect.poll(() => readElsewhere(page, id)).toBe('- [x] Buy bread')
})
