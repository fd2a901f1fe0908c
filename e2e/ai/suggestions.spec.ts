import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { Writer } from '../composer/Writer.ts'
import { withMicrophone } from '../microphone.ts'
import { callElsewhere, changeElsewhere, readElsewhere, writeElsewhere } from '../notes/writing.ts'

test.use({
  serviceSettings: { hasDemoModel: true },
  // One answer is lost.
  expectedErrors: [/note\.update/],
  launchOptions: withMicrophone,
})

test.beforeEach(({ visitor, account }) => visitor.register(account))

test('a note gets the tags that somebody chooses, beside what was written meanwhile', {
  tag: '@phone',
}, async ({ page, visitor }) => {
  await writeElsewhere(page, '#garden\n\nBeans')
  const id = await writeElsewhere(page, 'Tomatoes like warm walls')
  await page.goto('/')
  const writer = new Writer(visitor)
  const suggest = async () => {
    await writer.choose(writer.card('Tomatoes'), visitor.text('ai-tag'))
    await expect(page.getByRole('checkbox', { name: '#Tomatoes' })).toBeVisible()
  }
  await suggest()
  await visitor.button('confirm').click()
  await expect(page.getByRole('dialog')).toBeHidden()
  expect(await readElsewhere(page, id)).toBe('Tomatoes like warm walls')

  await suggest()
  await page.getByText('#garden', { exact: true }).last().click()
  await changeElsewhere(page, { id, content: 'Tomatoes like red walls' })
  await page.route(
    /note\.update/,
    async (route) => {
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await visitor.button('confirm').click()
  await expect(writer.card('Tomatoes').getByText('#garden')).toBeVisible()
  expect(await readElsewhere(page, id)).toBe('Tomatoes like red walls\n\n#garden')
})

test('a tag gets a suggested emoji', { tag: '@phone' }, async ({ page, visitor }) => {
  await writeElsewhere(page, '#garden Beans')
  await page.goto('/')
  await visitor.showSidebar()
  const tag = page.getByRole('treeitem', { name: /garden/ })
  const openMenu = async () => {
    await tag.hover()
    await page.getByRole('button', { name: `${visitor.text('more')}: garden` }).click()
    await page.getByRole('menuitem', { name: visitor.text('ai-emoji') }).click()
  }
  await openMenu()
  await visitor.page.getByRole('button', { name: '🧭' }).click()
  await visitor.button('confirm').click()
  await expect(page.getByRole('dialog', { name: visitor.text('ai-emoji') })).toBeHidden()
  await visitor.showSidebar()
  await expect(tag.getByAltText('🧭')).toBeVisible()
})

test('a note leads to those that say something similar', { tag: '@phone' }, async ({ page, visitor }) => {
  await writeElsewhere(page, 'Tomatoes like warm walls')
  await writeElsewhere(page, 'Warm walls are good for tomatoes\n\n- [ ] Buy seeds')
  await writeElsewhere(page, `# The wall\n\n${'Tomatoes like warm walls. '.repeat(50)}`)
  await page.goto('/')
  const writer = new Writer(visitor)
  const ask = () => writer.choose(writer.card('Tomatoes like'), visitor.text('related-notes'))
  await ask()
  await expect(visitor.message('sem-need-key')).toBeVisible()
  await callElsewhere(page, 'aiKey.setBinding', { feature: 'embedding', modelId: 'demo' })
  const dialog = page.getByRole('dialog', { name: visitor.text('related-notes') })
  // The service reads the notes a moment later.
  await expect(async () => {
    await ask()
    await expect(dialog.getByText('Warm walls are good')).toBeVisible({ timeout: 3000 })
  }).toPass()
  const saved = page.waitForResponse(/note\.update/)
  await dialog.getByRole('checkbox').click()
  await saved
  // The card now shows what was saved.
  await page.waitForTimeout(300)
  await expect(dialog.getByRole('checkbox')).toBeChecked()
  await dialog.getByRole('link', { name: 'The wall' }).click()
  await expect(page.getByRole('dialog', { name: 'The wall' })).toBeVisible()
  await expect(dialog).toBeHidden()
})

async function record(visitor: Visitor) {
  await visitor.button('recording').click()
  await visitor.button('grant-microphone-permission').click()
  await expect(visitor.page.getByRole('timer')).toContainText(/00:0[1-9]/)
  await visitor.button('stop').click()
}

test('the words of a recording come into the note, behind the line that somebody writes', async ({
  page,
  visitor,
  context,
}) => {
  await context.grantPermissions(['microphone'])
  await page.goto('/')
  const writer = new Writer(visitor)
  await record(visitor)
  const upload = Promise.withResolvers<void>()
  await page.route('**/api/ai/transcribe/attachment/*', async (route) => {
    await upload.promise
    await route.continue()
  })
  await visitor.button('save').click()
  await writer.text.click()
  await page.keyboard.type('I was inter')
  upload.resolve()
  await expect(writer.text.getByText('These are the words of a demo model')).toBeVisible()
  await page.keyboard.type('rupted')
  await expect(writer.text.getByText('I was interrupted')).toBeVisible()
  await expect(page.getByText('These are the words of a demo model')).toHaveCount(1)

  await page.getByRole('link', { name: visitor.text('trash'), exact: true }).click()
  await expect(writer.text).toBeHidden()
  await page.getByRole('link', { name: visitor.text('quenzo'), exact: true }).click()
  await writer.text.focus()
  await writer.send()
  const card = writer.card('I was interrupted')
  await expect(card.getByText('These are the words')).toHaveCount(1)

  await writer.choose(card, visitor.text('edit'))
  await expect(page.getByRole('dialog')).toContainText('I was interrupted')
  await writer.text.getByText('These are the words').click({ clickCount: 3 })
  await page.keyboard.type('Corrected')
  await writer.send()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(card.locator('.prose')).toHaveText(/^I was interrupted\s*Corrected$/)
})

test('a recording that is sent while it uploads is written down too', async ({ page, visitor, context }) => {
  await context.grantPermissions(['microphone'])
  await page.goto('/')
  const writer = new Writer(visitor)
  const sent = Promise.withResolvers<void>()
  await page.route('**/api/file/upload', async (route) => {
    await sent.promise
    await route.continue()
  })
  await record(visitor)
  await visitor.button('save').click()
  await writer.text.click()
  await page.keyboard.type('Listen')
  await writer.send()
  await expect(writer.text).not.toContainText('Listen')
  sent.resolve()
  const card = writer.card('Listen')
  await expect(card.getByText('These are the words')).toBeVisible()

  // They stay beside the recording when the text is changed.
  await writer.choose(card, visitor.text('edit'))
  await writer.text.click()
  await page.keyboard.press('ControlOrMeta+End')
  await page.keyboard.type(' well')
  const saved = page.waitForRequest(/note\.update/)
  await writer.send()
  expect((await saved).postData()).toMatch(/"content":"Listen well"/)
})
