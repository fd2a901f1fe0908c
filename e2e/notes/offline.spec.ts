import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { picture } from '../composer/picture.ts'
import { choose } from '../feed/reading.ts'
import { stopSharing } from '../publishing/reader.ts'
import { openNote } from './openNote.ts'
import { callElsewhere, writeElsewhere } from './writing.ts'

interface Command {
  name: string
  /** What people do while they still have a connection. */
  begin?: (visitor: Visitor) => Promise<unknown>
  finish: (visitor: Visitor) => Promise<unknown>
  /** The key of what they are told. */
  says?: string
}

const card = ({ page }: Visitor) => page.getByRole('article').filter({ hasText: 'beans' })
const inMenu = (command: string) => (visitor: Visitor) => choose(visitor, card(visitor), command)
const press = (button: string) => (visitor: Visitor) => visitor.button(button).last().click()

const commentForm = (visitor: Visitor) =>
  card(visitor).getByRole('textbox', { name: visitor.text('comment') })

async function openTrash({ page }: Visitor) {
  await page.goto('/trash')
}

const commands: Command[] = [
  { name: 'pin', finish: inMenu('top') },
  { name: 'archive', finish: inMenu('archive') },
  { name: 'convert', finish: (visitor) => card(visitor).locator('.note-type').click() },
  { name: 'move to the trash', finish: inMenu('trash-note'), says: 'operation-failed' },
  { name: 'publish', finish: inMenu('publish-to-profile'), says: 'operation-failed' },
  { name: 'change the time', begin: inMenu('edit-time'), finish: press('save') },
  {
    name: 'give a link',
    async begin(visitor) {
      await inMenu('share')(visitor)
      await expect(visitor.button('create-share')).toBeVisible()
    },
    finish: press('create-share'),
  },
  {
    name: 'withdraw a link',
    async begin(visitor) {
      await inMenu('share')(visitor)
      await press('create-share')(visitor)
      await expect(visitor.field('share-link')).toBeVisible()
    },
    finish: stopSharing,
  },
  {
    name: 'comment',
    begin: inMenu('comment'),
    async finish(visitor) {
      await commentForm(visitor).fill('These?')
      await commentForm(visitor).press('Control+Enter')
      await expect(commentForm(visitor)).toHaveValue('These?')
    },
  },
  {
    name: 'add a picture to a comment',
    begin: inMenu('comment'),
    finish: (visitor) => card(visitor).locator('input[type=file]').setInputFiles(picture('beans.png')),
    says: 'something-went-wrong-try-later',
  },
  {
    name: 'delete a comment',
    async begin(visitor) {
      await inMenu('comment')(visitor)
      await commentForm(visitor).fill('Those')
      await commentForm(visitor).press('Control+Enter')
      await expect(card(visitor).locator('.comment')).toBeVisible()
    },
    finish: (visitor) =>
      card(visitor)
        .getByRole('button', { name: visitor.text('delete'), exact: true })
        .click(),
  },
  {
    name: 'save an edited note',
    async begin(visitor) {
      await openNote(visitor, 'beans')
      await visitor.page.keyboard.type('All ')
    },
    finish: ({ page }) => page.keyboard.press('ControlOrMeta+Enter'),
    says: 'changes-not-saved',
  },
  {
    name: 'archive several',
    begin: inMenu('multiple-select'),
    finish: press('archive'),
    says: 'operation-failed',
  },
  {
    name: 'delete for good',
    async begin(visitor) {
      await openTrash(visitor)
      await inMenu('delete')(visitor)
    },
    finish: press('delete-note-only'),
  },
  {
    name: 'empty the trash',
    async begin(visitor) {
      await openTrash(visitor)
      await press('empty-trash')(visitor)
    },
    finish: press('empty-notes-only'),
    says: 'operation-failed',
  },
]

test.use({ expectedErrors: [/ERR_INTERNET_DISCONNECTED|Failed to send content/] })

for (const { name, begin, finish, says = 'service-not-reached' } of commands) {
  test(`without a connection, people are told once that they cannot ${name}`, async ({
    page,
    context,
    visitor,
    account,
  }) => {
    await visitor.register(account)
    await writeElsewhere(page, '- [ ] Sow the beans')
    await callElsewhere(page, 'note.trash', { id: await writeElsewhere(page, 'Old beans') })
    await page.goto('/')
    // Menus load after the cards, and messages before menus.
    await card(visitor)
      .getByRole('button', { name: visitor.text('more'), exact: true })
      .click()
    await expect(page.getByRole('menu')).toBeVisible()
    await page.keyboard.press('Escape')
    await expect(page.getByRole('menu')).toBeHidden()
    await begin?.(visitor)
    await page.waitForLoadState('networkidle')
    await context.setOffline(true)
    await finish(visitor)
    await expect(page.locator('.overlay-toast [data-type=error]')).toHaveText([visitor.text(says)])
  })
}
