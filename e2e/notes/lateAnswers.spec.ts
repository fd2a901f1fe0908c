import { setAdministrator } from '../../service/accounts/administrators.ts'
import { openDatabase } from '../../service/database/openDatabase.ts'
import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { Writer } from '../composer/Writer.ts'
import { choose, holdBack } from '../feed/reading.ts'
import { openBlog } from '../publishing/blogging.ts'
import { stopSharing } from '../publishing/reader.ts'
import { openNote, openText } from './openNote.ts'
import { askElsewhere, callElsewhere, changeElsewhere, writeElsewhere } from './writing.ts'

interface Late {
  /** The request whose answer comes late. */
  answer: RegExp
  /** Where people are when they ask. */
  at?: string
  prepare?: (visitor: Visitor) => Promise<unknown>
  ask: (visitor: Visitor) => Promise<unknown>
}

const garden = 'Sow the beans #garden'
const gardenCard = ({ page }: Visitor) => page.getByRole('article').filter({ hasText: 'Sow the beans' })
const dialogButton = ({ page, texts }: Visitor, key: string) =>
  page.getByRole('dialog').getByRole('button', { name: texts[key], exact: true })

async function chooseForTag(visitor: Visitor, command: string) {
  const { page } = visitor
  await page.getByRole('treeitem', { name: 'garden' }).hover()
  await page.getByRole('button', { name: `${visitor.text('more')}: garden` }).click()
  await page.getByRole('menuitem', { name: visitor.text(command) }).click()
}

async function openToolForm(visitor: Visitor) {
  await visitor.button('ai-tools').click()
  await visitor.page.getByRole('menuitem', { name: visitor.text('create-tool') }).click()
}

/** Forms that people can close while they save, and answers of a model that open something. */
const lateAnswers: Record<string, Late> = {
  'a renamed tag': {
    answer: /tag\.rename/,
    async ask(visitor) {
      await chooseForTag(visitor, 'update-name')
      await visitor.page.getByRole('textbox', { name: visitor.text('update-tag-name') }).fill('balcony')
      await visitor.page.keyboard.press('Enter')
    },
  },
  'a deleted tag': {
    answer: /tag\.delete/,
    async ask(visitor) {
      await chooseForTag(visitor, 'delete-only-tag')
      await dialogButton(visitor, 'delete-only-tag').click()
    },
  },
  'the icon of a tag': {
    answer: /tag\.setIcon/,
    async ask(visitor) {
      await chooseForTag(visitor, 'update-tag-icon')
      await visitor.page.getByRole('dialog').getByRole('button', { name: '💡' }).first().click()
    },
  },
  'emoji for a tag': {
    answer: /tag\.suggestEmoji/,
    ask: (visitor) => chooseForTag(visitor, 'ai-emoji'),
  },
  'tags for a note': {
    answer: /ai\.autoTag/,
    ask: (visitor) => choose(visitor, gardenCard(visitor), 'ai-tag'),
  },
  'chosen tags': {
    answer: /note\.update/,
    async ask(visitor) {
      await choose(visitor, gardenCard(visitor), 'ai-tag')
      await visitor.page.getByRole('dialog').getByText(/^#/).first().click()
      await visitor.button('confirm').click()
    },
  },
  'related notes': {
    answer: /search\.related/,
    prepare: ({ page }) => callElsewhere(page, 'aiKey.setBinding', { feature: 'embedding', modelId: 'demo' }),
    ask: (visitor) => choose(visitor, gardenCard(visitor), 'related-notes'),
  },
  'the time of a note': {
    answer: /note\.update/,
    async ask(visitor) {
      await choose(visitor, gardenCard(visitor), 'edit-time')
      await visitor.button('save').click()
    },
  },
  'a restored version': {
    answer: /note\.restoreVersion/,
    async ask(visitor) {
      await gardenCard(visitor).hover()
      await visitor.button('view-history-versions').click()
      await visitor.page.getByRole('button', { name: `${visitor.text('version')} 1` }).click()
      await visitor.button('history-restore-record').click()
    },
  },
  'a withdrawn link': {
    answer: /note\.shareNote/,
    async ask(visitor) {
      await choose(visitor, gardenCard(visitor), 'share')
      await stopSharing(visitor)
    },
  },
  'an emptied bin': {
    at: '/trash',
    answer: /note\.emptyTrash/,
    prepare: async ({ page }) =>
      callElsewhere(page, 'note.trash', { id: await writeElsewhere(page, 'Old news') }),
    async ask(visitor) {
      await visitor.button('empty-trash').click()
      await visitor.button('empty-notes-only').click()
    },
  },
  'a question about publishing': {
    answer: /note\.setProfilePublication/,
    prepare: ({ page }) => openBlog(page),
    async ask(visitor) {
      const { items } = await askElsewhere(visitor.page, 'note.list', { query: 'Sow the beans' })
      await callElsewhere(visitor.page, 'note.shareNote', { id: items[0].id, password: '123456' })
      await choose(visitor, gardenCard(visitor), 'publish-to-profile')
    },
  },
  'a new AI tool': {
    at: '/ai',
    answer: /aiRecipe\.create/,
    async ask(visitor) {
      await openToolForm(visitor)
      await visitor.field('tool-name').fill('Pirate')
      await visitor.field('tool-prompt').fill('Write like a pirate')
      await visitor.button('save-and-use').click()
    },
  },
  'a suggested AI tool': {
    at: '/ai',
    answer: /aiRecipe\.generate/,
    async ask(visitor) {
      await openToolForm(visitor)
      await visitor.field('tool-purpose').fill('Write weekly reports')
      await visitor.button('generate-with-ai').click()
    },
  },
  'a feature request': {
    answer: /featureRequest\.create/,
    async ask(visitor) {
      await visitor.button('feature-request-heading').click()
      await visitor.button('feature-request-submit').click()
      await visitor.field('feature-request-title-label').fill('Tide tables')
      await visitor.field('feature-request-description-label').fill('Beside each day')
      await visitor.button('feature-request-publish').click()
    },
  },
  'a changed link': {
    answer: /note\.shareNote/,
    async ask(visitor) {
      await choose(visitor, gardenCard(visitor), 'share')
      await visitor.page.getByRole('switch', { name: visitor.text('access-password') }).click()
      await visitor.button('save-changes').click()
    },
  },
  'a report of a problem': {
    answer: /bugReport\.create/,
    async ask(visitor) {
      const name = visitor.text('report-a-problem')
      await visitor.button('report-a-problem').click()
      await visitor.page.getByRole('menuitem', { name }).click()
      await visitor.page.getByRole('textbox', { name }).fill('The beans')
      await visitor.button('send-feedback').click()
    },
  },
  'the settings of a blog': {
    at: '/settings?tab=blog',
    answer: /blog\.update/,
    prepare: ({ page }) => openBlog(page),
    async ask(visitor) {
      await visitor.field('short-introduction').fill('Notes from the garden')
      await visitor.button('save-changes').click()
    },
  },
  'a followed site': {
    at: '/hub',
    answer: /hub\.follow\b/,
    async ask(visitor) {
      await visitor.button('follow').click()
      await visitor.field('site-url').fill('https://notes.example')
      await dialogButton(visitor, 'follow').click()
    },
  },
  'a changed token': {
    at: '/settings?tab=tokens',
    answer: /agentToken\.update/,
    prepare: ({ page }) =>
      callElsewhere(page, 'agentToken.create', { name: 'Backup', scopes: ['note:read'] }),
    async ask(visitor) {
      await visitor.button('edit-token').click()
      await visitor.button('save').click()
    },
  },
  'a new token': {
    at: '/settings?tab=tokens',
    answer: /agentToken\.create/,
    ask: (visitor) => visitor.button('create-token').click(),
  },
  'a new user': {
    at: '/settings?tab=user',
    answer: /workspace\.saveUser/,
    async ask(visitor) {
      await visitor.button('create-user').click()
      const form = visitor.page.getByRole('dialog', { name: visitor.text('create-user') })
      await form.getByLabel(visitor.text('username')).fill(`u${Date.now()}`)
      await form.getByLabel(visitor.text('password'), { exact: true }).fill('correct horse')
      await form.getByRole('button', { name: visitor.text('save') }).click()
    },
  },
  'a new sign-in provider': {
    at: '/settings?tab=sso',
    answer: /config\.set/,
    async ask(visitor) {
      await visitor.button('add-provider').click()
      await visitor.field('client-id').fill('quenzo')
      await dialogButton(visitor, 'save').click()
    },
  },
}

// The service refuses to publish a protected note without a question.
test.use({ serviceSettings: { hasDemoModel: true }, expectedErrors: [/setProfilePublication/] })

test.beforeEach(async ({ page, visitor, account, service }) => {
  await visitor.register(account)
  const database = openDatabase(service.dataFolder)
  await setAdministrator(database, account.email, true)
  await database.destroy()
  const id = await writeElsewhere(page, garden)
  await changeElsewhere(page, { id, content: `${garden} and peas` })
  await callElsewhere(page, 'note.shareNote', { id, isCancel: false })
  await writeElsewhere(page, 'Sea shells')
})

for (const [name, { at = '/', answer, prepare, ask }] of Object.entries(lateAnswers))
  test(`people who write a note when ${name} comes late go on there`, async ({ page, visitor }) => {
    await prepare?.(visitor)
    await page.goto(at, { waitUntil: 'networkidle' })
    const late = await holdBack(page, answer)
    await ask(visitor)
    await late.asked

    const dialogs = page.getByRole('dialog')
    await expect(async () => {
      if ((await dialogs.count()) > 0) await page.keyboard.press('Escape')
      await expect(dialogs).toHaveCount(0, { timeout: 1000 })
    }).toPass()
    await page.getByRole('link', { name: visitor.text('quenzo'), exact: true }).click()
    await openNote(visitor, 'Sea shells')
    await page.keyboard.press('ControlOrMeta+End')
    await page.keyboard.type(' by the')
    const address = page.url()

    const answered = page.waitForResponse(answer)
    late.release()
    await (await answered).finished()
    await page.waitForTimeout(500)
    await page.keyboard.type(' harbour')
    await expect(openText(page)).toHaveText('Sea shells by the harbour')
    await expect(openText(page)).toBeFocused()
    await expect(dialogs).toHaveCount(1)
    expect(page.url()).toBe(address)
  })

test('suggested tags wait until the next notes are sent', async ({ page, visitor }) => {
  await page.goto('/', { waitUntil: 'networkidle' })
  const late = await holdBack(page, /ai\.autoTag/)
  await choose(visitor, gardenCard(visitor), 'ai-tag')
  await late.asked
  const writer = new Writer(visitor)
  await writer.write('Call')
  const answered = page.waitForResponse(/ai\.autoTag/)
  late.release()
  await (await answered).finished()
  await page.waitForTimeout(500)
  await expect(page.getByText(visitor.text('thinking'))).toBeVisible()
  await page.keyboard.type(' Ben')
  await writer.send()
  // Time enough for the dialog to open, had it not to wait for the next note as well.
  await page.waitForTimeout(500)
  await page.keyboard.type('Mend the roof')
  await writer.send()
  await expect(page.getByRole('dialog', { name: visitor.text('ai-tag') })).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(writer.card('Call Ben')).toBeVisible()
  await expect(writer.card('Mend the roof')).toBeVisible()
})
