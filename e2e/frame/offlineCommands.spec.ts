import type { Locator } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { picture } from '../composer/picture.ts'
import { FileManager } from '../resources/FileManager.ts'

test.use({ expectedErrors: [/ERR_|Failed to (save|load)/] })

interface Command {
  name: string
  path: string
  /** The message's key. */
  says: string
  /** Opens the dialog, while there is a connection. */
  open?: (visitor: Visitor) => Promise<unknown>
  /** Must be there before the connection is lost. */
  control: (visitor: Visitor) => Locator
  run: (control: Locator, visitor: Visitor) => Promise<unknown>
}

const files = (visitor: Visitor) => new FileManager(visitor)
const click = (control: Locator) => control.click()

const commands: Command[] = [
  {
    name: 'copying a file',
    path: '/resources',
    says: 'operation-failed',
    control: (visitor) => files(visitor).item('dune'),
    run: (_, visitor) => files(visitor).choose('dune', 'duplicate'),
  },
  {
    name: 'sharing a file',
    path: '/resources',
    says: 'service-not-reached',
    open: (visitor) => files(visitor).choose('dune', 'share'),
    control: (visitor) => visitor.button('create-share'),
    run: click,
  },
  {
    name: 'a setting',
    path: '/settings?tab=prefer',
    says: 'service-not-reached',
    control: (visitor) => visitor.page.getByRole('switch', { name: visitor.text('hide-comments-in-card') }),
    run: click,
  },
  {
    name: 'a length of cards',
    path: '/settings?tab=prefer',
    says: 'service-not-reached',
    control: (visitor) => visitor.field('collapse-threshold'),
    async run(field) {
      await field.fill('200')
      await field.press('Enter')
    },
  },
  {
    name: 'an access token',
    path: '/settings?tab=tokens',
    says: 'service-not-reached',
    control: (visitor) => visitor.button('create-token'),
    run: click,
  },
  {
    name: 'following a site',
    path: '/hub',
    says: 'service-not-reached',
    open: (visitor) => visitor.button('follow').click(),
    control: ({ page }) => page.getByRole('dialog').getByRole('textbox'),
    async run(field) {
      await field.fill('https://notes.example')
      await field.press('Enter')
    },
  },
]

test('without a connection, each command says once that it failed', async ({
  page,
  context,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await page.goto('/resources')
  await files(visitor).upload(picture('dune.png'))
  await expect(files(visitor).item('dune')).toBeVisible()
  for (const { name, path, says, open, control, run } of commands) {
    await test.step(name, async () => {
      await page.goto(path, { waitUntil: 'networkidle' })
      await open?.(visitor)
      await expect(control(visitor)).toBeVisible()
      await context.setOffline(true)
      await run(control(visitor), visitor)
      await expect(visitor.message(says)).toBeVisible()
      await expect(page.locator('.overlay-toast').getByRole('listitem')).toHaveCount(1)
      await context.setOffline(false)
    })
  }
})
