import type { Page } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { nameOf, type Visitor } from '../accounts/Visitor.ts'
import { picture } from '../composer/picture.ts'
import { holdBack } from '../feed/reading.ts'
import { withMicrophone } from '../microphone.ts'
import { askElsewhere, writeElsewhere } from '../notes/writing.ts'

test.use({
  serviceSettings: { hasDemoModel: true },
  launchOptions: withMicrophone,
})

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/ai', { waitUntil: 'networkidle' })
})

const field = (visitor: Visitor) =>
  visitor.page.getByRole('textbox', {
    name: visitor.text(visitor.isOnPhone ? 'message' : 'search-quenzo-content-or-help-create'),
  })

async function ask(visitor: Visitor, text: string) {
  await field(visitor).fill(text)
  await field(visitor).press('Enter')
}

const conversation = (page: Page) => page.locator('.conversation')

test('a question with a note and a picture outlasts a reload, and so does its conversation', {
  tag: '@phone',
}, async ({ page, visitor }) => {
  await writeElsewhere(page, 'The ferry leaves at nine')
  await visitor.button('more').last().click()
  if (visitor.isOnPhone) await visitor.button('reference-note').click()
  else await page.getByRole('menuitem', { name: visitor.text('reference-note') }).click()
  await page.getByRole('searchbox').pressSequentially('ferry')
  await page.getByRole('button', { name: /leaves at nine/ }).click()
  await expect(page.getByText('The ferry leaves at nine.md')).toBeVisible()
  const choosing = page.waitForEvent('filechooser')
  await visitor.button('more').last().click()
  if (visitor.isOnPhone) await visitor.button('upload-image').click()
  else await page.getByRole('menuitem', { name: visitor.text('upload-image') }).click()
  await (await choosing).setFiles(picture('harbour.png'))
  await expect(page.getByText('harbour.png')).toBeVisible()

  // Until the device has stored the picture, the browser asks people first.
  await page.waitForFunction(() => window.dispatchEvent(new Event('beforeunload', { cancelable: true })))
  await page.reload()
  await ask(visitor, '/echo When?')
  await expect(
    conversation(page)
      .getByText(/The ferry leaves at nine/)
      .last(),
  ).toBeVisible()
  await expect(conversation(page).getByText(/\[a picture\]/)).toBeVisible()
  await page.reload()
  await expect(conversation(page).getByRole('img', { name: 'harbour.png' })).toBeVisible()
})

test('an answer is stopped, asked again in other words, and waits for nobody', async ({ page, visitor }) => {
  await ask(visitor, '/wait 60')
  await visitor.button('stop').click()
  await expect(visitor.button('send')).toBeVisible()
  await conversation(page).getByText('/wait 60').hover()
  await visitor.button('edit').first().click()
  await page.getByRole('dialog').getByRole('textbox').fill('/wait 50')
  await page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text('confirm') })
    .click()
  await expect(conversation(page).getByText('/wait 60')).toHaveCount(0)

  await ask(visitor, 'meanwhile')
  await expect(page.getByText(visitor.text('queued'))).toBeVisible()
  await field(visitor).fill('still typing')
  await visitor.button('force-send').click()
  await expect(conversation(page).getByText('meanwhile')).toBeVisible()
  await expect(field(visitor)).toHaveValue('still typing')
})

test.describe('when the session ends', () => {
  test.use({ expectedErrors: [/status of 401/] })

  test('a question waits for its writer, until it is asked', async ({ page, context, visitor, account }) => {
    // Not before: any other request would notice it first.
    await page.route(
      /\/api\/chat$/,
      async (route) => {
        await context.clearCookies()
        await route.continue()
      },
      { times: 1 },
    )
    await ask(visitor, 'When does the ferry leave?')
    await visitor.signIn(account.email, account.password)
    await expect(visitor.userMenu(nameOf(account))).toBeVisible()
    await page.goto('/ai')
    await expect(field(visitor)).toHaveValue('When does the ferry leave?')
    await field(visitor).press('Enter')
    await expect(conversation(page).getByText('When does the ferry leave?').first()).toBeVisible()
    await expect(visitor.button('stop')).toBeHidden()
    await page.goto('/ai')
    await expect(field(visitor)).toHaveValue('')
  })
})

test('who turns a phone while asking goes on there', { tag: '@phone-only' }, async ({ page, visitor }) => {
  await field(visitor).pressSequentially('When does?')
  await page.keyboard.press('ArrowLeft')
  for (const [width, height, words] of [
    [844, 390, ' the ferry'],
    [390, 844, ' leave'],
  ] as const) {
    await page.setViewportSize({ width, height })
    await expect(field(visitor)).toBeFocused()
    await page.keyboard.type(words)
  }
  await expect(field(visitor)).toHaveValue('When does the ferry leave?')
})

test('new words for a question outlast a reload', async ({ page, visitor }) => {
  const words = page.getByRole('dialog').getByRole('textbox')
  const edit = async () => {
    await conversation(page).getByText('When?', { exact: true }).hover()
    await visitor.button('edit').click()
  }
  await ask(visitor, 'When?')
  await edit()
  await words.fill('When does the ferry leave?')
  await page.reload({ waitUntil: 'networkidle' })
  await visitor.button('conversation-history').first().click()
  await page.getByRole('button', { name: 'When', exact: true }).click()
  await edit()
  await expect(words).toHaveValue('When does the ferry leave?')
  await visitor.button('confirm').click()
  await expect(conversation(page).getByText('When does the ferry leave?', { exact: true })).toBeVisible()
  await expect(conversation(page).getByText('When?', { exact: true })).toHaveCount(0)
})

test('each window keeps its own unsent question', async ({ page, context, visitor }) => {
  const other = await context.newPage()
  await other.goto('/ai', { waitUntil: 'networkidle' })
  await field(visitor).fill('When does the ferry leave?')
  const otherField = other.getByRole('textbox', {
    name: (await field(visitor).getAttribute('aria-label')) ?? '',
  })
  await otherField.fill('And the bus?')
  await page.reload()
  await expect(field(visitor)).toHaveValue('When does the ferry leave?')

  await other.close()
  await field(visitor).fill('')
  await page.reload()
  await expect(field(visitor)).toHaveValue('And the bus?')
})

test('a question that arrived before its page was closed is asked only once', async ({ page, visitor }) => {
  const closeEarly = async (question: string) => {
    await ask(visitor, question)
    await expect(conversation(page).getByText(question)).toBeVisible()
    await expect.poll(() => page.evaluate(() => JSON.stringify(localStorage))).toContain(question)
    await page.reload({ waitUntil: 'networkidle' })
    await visitor.button('conversation-history').first().click()
    await page.getByRole('button', { name: '/wait 61', exact: true }).click()
    await expect(conversation(page).getByText(question)).toBeVisible()
    await expect(field(visitor)).toHaveValue('')
  }
  await closeEarly('/wait 61')
  await closeEarly('/wait 62')
})

test('what is selected in the history while a change is being saved stays selected', async ({
  page,
  visitor,
}) => {
  const isSaved = Promise.withResolvers<void>()
  await page.route(/conversation\.setPinned/, async (route) => {
    await isSaved.promise
    await route.continue()
  })
  await ask(visitor, 'When?')
  await expect(visitor.button('send')).toBeVisible()
  await visitor.button('conversation-history').first().click()
  const choose = async (item: string) => {
    await page.getByRole('button', { name: 'When', exact: true }).click({ button: 'right' })
    await page.getByRole('menuitem', { name: visitor.text(item), exact: true }).click()
  }
  await choose('top')
  await choose('batch-operation')
  const listed = page.waitForResponse(/conversation\.list/)
  isSaved.resolve()
  await listed
  await expect(page.getByRole('status').getByText(visitor.text('selected', { count: '1' }))).toBeVisible()
})

test('who comes back to the page sees what they asked on the phone', async ({ page, visitor }) => {
  await ask(visitor, 'Asked here')
  await expect(conversation(page).getByText(/a demo model/)).toBeVisible()
  const [{ id }] = await askElsewhere(page, 'conversation.list')
  const parts = [{ type: 'text', text: 'Asked on the phone' }]
  const messages = [{ id: 'asked-on-the-phone', role: 'user', parts }]
  await page.request.post('/api/chat', { data: { conversationId: id, messages } })
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(conversation(page).getByText('Asked on the phone', { exact: true })).toBeVisible()
})

test('an answer goes on while another page is open', async ({ page, visitor }) => {
  await ask(visitor, '/long 20')
  await expect(visitor.button('stop')).toBeVisible()
  await page
    .getByRole('link', { name: visitor.text('notes'), exact: true })
    .first()
    .click()
  await expect(page).toHaveURL(/notes/)
  await page.goBack()
  await expect(visitor.button('send')).toBeVisible({ timeout: 20_000 })
  await expect(
    conversation(page)
      .getByText(/^Section \d+$/)
      .last(),
  ).toBeVisible()
})

test('people who scroll up stay there while an answer grows, until they ask again', async ({
  page,
  visitor,
}) => {
  await ask(visitor, '/long 15')
  const view = conversation(page)
  const scrolled = () => view.evaluate(({ scrollTop }) => scrollTop)
  await expect.poll(scrolled).toBeGreaterThan(300)
  await view.hover()
  await page.mouse.wheel(0, -30)
  const place = await scrolled()
  await page.waitForTimeout(1000)
  expect(await scrolled()).toBeLessThanOrEqual(place)
  await ask(visitor, '/wait 30')
  await expect(view.getByText('/wait 30', { exact: true })).toBeInViewport({ timeout: 20_000 })

  // Other words for the same question leave as many questions as there were.
  await view.hover()
  await page.mouse.wheel(0, -30)
  await visitor.button('edit').last().click()
  await page.getByRole('dialog').getByRole('textbox').fill('/long 2')
  await visitor.button('confirm').click()
  // The last heading of this answer.
  const end = view.getByText('Section 5', { exact: true })
  await expect(end.last()).toBeInViewport()
  await expect(visitor.button('refresh').last()).toBeInViewport()
  await page.mouse.wheel(0, -30)
  await visitor.button('refresh').last().click()
  await expect(end).toHaveCount(3)
  await expect(end.last()).toBeInViewport()
})

test.describe('without a connection', () => {
  test.use({ expectedErrors: [/Failed to load resource|net::ERR/] })

  test('what had arrived stays, and the question can be asked again', async ({ page, visitor, context }) => {
    await ask(visitor, '/break')
    await expect(conversation(page).getByText('This sentence will never be')).toBeVisible()
    await expect(visitor.button('send')).toBeVisible()
    await context.setOffline(true)
    await ask(visitor, 'Anybody there?')
    await expect(page.getByText(visitor.text('service-not-reached')).first()).toBeVisible()
    await context.setOffline(false)
    await ask(visitor, 'And now?')
    // The model gets the question that never arrived.
    await expect(conversation(page).getByText(/your words: "Anybody there\? And now\?"/)).toBeVisible()
  })

  test('an answer that is saved again after a lost reply becomes one note', async ({ page, visitor }) => {
    await ask(visitor, 'When?')
    await page.route(
      /note\.create/,
      async (route) => {
        await route.fetch()
        await route.abort()
      },
      { times: 2 },
    )
    const save = visitor.button('add-to-quenzo')
    await save.click()
    await expect(visitor.message('service-not-reached')).toBeVisible()
    await save.click()
    await expect(visitor.message('create-successfully')).toBeVisible()
    const { items } = await askElsewhere(page, 'note.list')
    expect(items).toHaveLength(1)
  })
})

test('a drawn picture is in the note that its answer becomes', async ({ page, visitor }) => {
  await ask(visitor, '/draw a ferry')
  await visitor.button('add-to-quenzo').click()
  await expect(visitor.message('create-successfully')).toBeVisible()
  await page.goto('/')
  await expect(page.getByRole('img', { name: 'a ferry' })).toBeVisible()
})

test('the holder of a link reads a conversation, and nothing else', async ({
  page,
  visitor,
  browser,
  context,
}) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await ask(visitor, 'Hello <img src=x onerror=alert(1)>')
  await expect(conversation(page).getByText(/demo model/)).toBeVisible()
  await visitor.button('conversation-history').first().click()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^Hello/ })
    .click({ button: 'right' })
  // As browsers do when the link comes some seconds after the press.
  await page.evaluate(() => {
    document.execCommand = () => {
      Reflect.deleteProperty(document, 'execCommand')
      return false
    }
  })
  await page.getByRole('menuitem', { name: visitor.text('share') }).click()
  await visitor.button('copy').last().click()
  await expect(page.getByText(visitor.text('share-link-copied'))).toBeVisible()
  const address = await page.evaluate(() => navigator.clipboard.readText())

  const stranger = await (await browser.newContext()).newPage()
  await stranger.goto(address)
  await expect(stranger.getByText(/demo model/)).toBeVisible()
  await expect(stranger.getByRole('textbox')).toHaveCount(0)
  await expect(stranger.locator('img[src="x"]')).toHaveCount(0)
})

test('people write on in their question after a note, a picture, a tool, speech and a look at another conversation', async ({
  page,
  visitor,
  context,
}) => {
  await writeElsewhere(page, 'The ferry leaves at nine')
  await ask(visitor, 'Earlier')
  await expect(visitor.button('send')).toBeVisible()
  await visitor.button('new-conversation').click()

  async function writeOn(words: string) {
    await page.keyboard.type(words, { delay: 20 })
    await expect(field(visitor)).toHaveValue(new RegExp(`${words}$`))
  }
  const choose = (text: string) => page.getByRole('menuitem', { name: visitor.text(text) }).click()

  await visitor.button('more').last().click()
  await choose('deep-thinking')
  await choose('reference-note')
  await page.keyboard.type('ferry')
  const chip = page.getByText('The ferry leaves at nine.md')
  await expect(async () => {
    await page.keyboard.press('Enter')
    await expect(chip).toBeVisible({ timeout: 500 })
  }).toPass()
  await writeOn('What are the risks of this')
  await expect(field(visitor)).toHaveValue('What are the risks of this')

  await visitor.button('more').last().click()
  const choosing = page.waitForEvent('filechooser')
  await choose('upload-image')
  await (await choosing).setFiles(picture('harbour.png'))
  await writeOn(' and of the harbour')

  // A switch leaves the menu open, which takes letters for the names of its items.
  await visitor.button('more').last().click()
  await choose('deep-thinking')
  await writeOn(' compared')

  await visitor.button('ai-tools').click()
  await choose('create-tool')
  await page.getByLabel(visitor.text('tool-name')).fill('Pirate')
  await page.getByLabel(visitor.text('tool-prompt')).fill('Write like a pirate')
  await visitor.button('save-and-use').click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await writeOn(' in three lines')

  await context.grantPermissions(['microphone'])
  await visitor.button('voice-input').click()
  await visitor.button('stop-recording').click()
  await expect(field(visitor)).toHaveValue(/words of a demo model/)
  await writeOn(' in English')

  await visitor.button('conversation-history').first().click()
  await page.getByRole('button', { name: 'Earlier', exact: true }).click()
  await writeOn(' as above')
})

test('people write on after a button has asked, stopped, suggested, repeated or corrected a question', async ({
  page,
  visitor,
}) => {
  await field(visitor).fill('/wait 60')
  await visitor.button('send').click()
  await expect(visitor.button('stop')).toBeVisible()
  await writeOnAndClear('and by train')
  await visitor.button('stop').click()
  await expect(visitor.button('send')).toBeVisible()
  await writeOnAndClear('or by bus')

  await visitor.button('new-conversation').click()
  await ask(visitor, 'Hello')
  await page.getByRole('button', { name: 'Can you draw?' }).click()
  await writeOnAndClear('a red boat')
  await expect(visitor.button('refresh')).toBeVisible()
  const asked = conversation(page).getByRole('group', { name: visitor.text('you') })
  await expect(asked.filter({ hasText: 'Can you draw?' })).toHaveCount(1)

  await visitor.button('refresh').click()
  await writeOnAndClear('a blue one')
  await expect(visitor.button('refresh')).toBeVisible()
  await visitor.button('edit').last().click()
  await page
    .getByRole('dialog')
    .getByRole('button', { name: visitor.text('confirm') })
    .click()
  await writeOnAndClear('a green one')

  async function writeOnAndClear(words: string) {
    await page.keyboard.type(words, { delay: 20 })
    await expect(field(visitor)).toHaveValue(words)
    await field(visitor).clear()
  }
})

test('speech that comes while a Chinese word is being typed waits for it', async ({
  page,
  visitor,
  context,
}) => {
  await context.grantPermissions(['microphone'])
  await visitor.button('voice-input').click()
  const hearing = await holdBack(page, /api\/ai\/transcribe/)
  await visitor.button('stop-recording').click()
  await hearing.asked
  await field(visitor).focus()
  const device = await context.newCDPSession(page)
  const compose = (text: string) =>
    device.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
  await compose('ni')
  const heard = page.waitForResponse(/api\/ai\/transcribe/)
  hearing.release()
  await (await heard).finished()
  await page.waitForTimeout(500)
  await compose('nihao')
  await device.send('Input.insertText', { text: '你好' })
  await expect(field(visitor)).toHaveValue(/^你好\n/)
})

test('a recording in which nobody spoke says so, and adds nothing', async ({ page, visitor, context }) => {
  await context.grantPermissions(['microphone'])
  await page.route('**/api/ai/transcribe', (route) => route.fulfill({ json: { text: ' ' } }))
  await field(visitor).fill('Summarize')
  await visitor.button('voice-input').click()
  await visitor.button('stop-recording').click()
  await expect(page.getByText(visitor.text('speech-not-heard'))).toBeVisible()
  await expect(field(visitor)).toHaveValue('Summarize')
})

test('speech becomes text, and a screen reader hears the answer once', async ({ page, visitor, context }) => {
  await context.grantPermissions(['microphone'])
  await visitor.button('voice-input').click()
  await expect(visitor.button('stop-recording')).toBeVisible()
  await visitor.signOut()
  await expect(page.getByRole('dialog')).toContainText(visitor.text('log-out-erases-files'))
  await visitor.button('cancel').click()
  const hearing = await holdBack(page, /api\/ai\/transcribe/)
  await visitor.button('stop-recording').click()
  await hearing.asked
  await field(visitor).pressSequentially('Summ')
  hearing.release()
  await expect(field(visitor)).toHaveValue(/words of a demo model/)
  await page.keyboard.type('arize')
  await expect(field(visitor)).toHaveValue(/^Summarize\n/)
  await field(visitor).fill('Hello')
  // One line for each change of what is read aloud.
  await page.evaluate(() => {
    const { dataset } = document.body
    dataset.heard = ''
    new MutationObserver(() => {
      const texts = [...document.querySelectorAll('[role=status]')].map(
        ({ textContent }) => `${textContent}\n`,
      )
      const spoken = texts.find((text) => text.includes('demo'))
      if (spoken && !dataset.heard?.endsWith(spoken)) dataset.heard += spoken
    }).observe(document.body, { subtree: true, childList: true, characterData: true })
  })
  await field(visitor).press('Enter')
  await expect
    .poll(() => page.evaluate(() => document.body.dataset.heard))
    .toMatch(/^I am a demo model.*real answers\.\n$/)
})

test.describe('with a session that ends', () => {
  test.use({ expectedErrors: [/Failed to load resource: (.* 401|net::ERR_FAILED)/] })

  test('speech whose words have not come before a reload or the end of the session is heard afterwards', async ({
    page,
    visitor,
    account,
    context,
  }) => {
    await context.grantPermissions(['microphone'])
    await visitor.button('voice-input').click()
    await expect(visitor.button('stop-recording')).toBeVisible()
    const question = page.waitForEvent('dialog')
    const leaving = page.evaluate(() => window.location.reload())
    await (await question).dismiss()
    await leaving

    // The answer never comes, and the next visit has no connection.
    await page.route('**/api/ai/transcribe', () => {}, { times: 1 })
    await visitor.button('stop-recording').click()
    await expect(visitor.button('transcribing')).toBeVisible()
    await page.route('**/api/ai/transcribe', (route) => route.abort(), { times: 1 })
    await page.reload()
    await expect(visitor.button('retry')).toBeVisible()
    await page.reload()
    await expect(field(visitor)).toHaveValue(/words of a demo model/)

    await field(visitor).fill('')
    await visitor.button('voice-input').click()
    await expect(visitor.button('stop-recording')).toBeVisible()
    // Not earlier, or another request may take the button away.
    await page.route(
      '**/api/ai/transcribe',
      async (route) => {
        await context.clearCookies()
        await route.fulfill({ status: 401, json: { message: 'Unauthorized' } })
      },
      { times: 1 },
    )
    await visitor.button('stop-recording').click()
    await visitor.signIn(account.email, account.password)
    await expect(field(visitor)).toHaveValue(/words of a demo model/)
  })
})

test('a half-written tool is there again after a reload', async ({ page, visitor }) => {
  const prompt = page.getByRole('dialog').getByLabel(visitor.text('tool-prompt'))
  async function open() {
    await visitor.button('ai-tools').click()
    await page.getByRole('menuitem', { name: visitor.text('create-tool') }).click()
  }
  await open()
  await prompt.fill('Write like a pirate')
  await page.reload()
  await open()
  await expect(prompt).toHaveValue('Write like a pirate')
})

test('a suggested tool leaves what was written while it was on its way', async ({ page, visitor }) => {
  const isWritten = Promise.withResolvers<void>()
  await page.route(/aiRecipe\.generate/, async (route) => {
    await isWritten.promise
    await route.continue()
  })
  await visitor.button('ai-tools').click()
  await page.getByRole('menuitem', { name: visitor.text('create-tool') }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel(visitor.text('tool-purpose')).fill('Write weekly reports')
  await dialog.getByRole('button', { name: visitor.text('generate-with-ai') }).click()
  await dialog.getByLabel(visitor.text('tool-prompt')).fill('Write like a pirate')
  isWritten.resolve()
  await expect(dialog.getByLabel(visitor.text('tool-name'))).toHaveValue('Write weekly reports')
  await expect(dialog.getByLabel(visitor.text('tool-prompt'))).toHaveValue('Write like a pirate')
})

test('a suggestion that comes after its tool was saved is not in the form of the next', async ({
  page,
  visitor,
}) => {
  const isSaved = Promise.withResolvers<void>()
  await page.route(/aiRecipe\.generate/, async (route) => {
    await isSaved.promise
    await route.continue()
  })
  async function open() {
    await visitor.button('ai-tools').click()
    await page.getByRole('menuitem', { name: visitor.text('create-tool') }).click()
  }
  await open()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel(visitor.text('tool-purpose')).fill('Write weekly reports')
  await dialog.getByRole('button', { name: visitor.text('generate-with-ai') }).click()
  await dialog.getByLabel(visitor.text('tool-name')).fill('Pirate')
  await dialog.getByLabel(visitor.text('tool-prompt')).fill('Write like a pirate')
  await dialog.getByRole('button', { name: visitor.text('save-and-use') }).click()
  await expect(dialog).toBeHidden()
  const suggestion = page.waitForResponse(/aiRecipe\.generate/)
  isSaved.resolve()
  await suggestion
  await open()
  await expect(dialog.getByLabel(visitor.text('tool-name'))).toHaveValue('')
})

test('a tool is made, used for one question, and deleted', async ({ page, visitor }) => {
  await visitor.button('ai-tools').click()
  await page.getByRole('menuitem', { name: visitor.text('create-tool') }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel(visitor.text('tool-name')).fill('Weekly report')
  await dialog.getByLabel(visitor.text('tool-prompt')).fill('Write like a pirate')
  await dialog.getByRole('button', { name: visitor.text('save-and-use') }).click()
  await expect(page.getByRole('button', { name: `${visitor.text('cancel')}: Weekly report` })).toBeVisible()
  await ask(visitor, '/echo Ahoy')
  await expect(conversation(page).getByText(/Write like a pirate/)).toBeVisible()
  await expect(page.getByRole('button', { name: /Weekly report/ })).toHaveCount(0)
  await visitor.button('ai-tools').click()
  await page.getByRole('menuitem', { name: 'Weekly report' }).hover()
  await page.getByRole('button', { name: `${visitor.text('delete')}: Weekly report` }).click()
  await expect(page.getByRole('menuitem', { name: 'Weekly report' })).toHaveCount(0)
})
