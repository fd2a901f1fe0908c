import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { picture } from '../composer/picture.ts'
import { FileManager } from '../resources/FileManager.ts'

test.use({ expectedErrors: [/ERR_|Failed to (save|load)/] })

interface Command {
  name: string
  /** Where it is given. */
  path: string
  /** The message's key. */
  says: string
  /** Opens its dialog, while there is a connection. */
  open?: (visitor: Visitor) => Promise<unknown>
  run: (visitor: Visitor) => Promise<unknown>
}

const files = (visitor: Visitor) => new FileManager(visitor)

const commands: Command[] = [
  {
    name: 'copying a file',
    path: '/resources',
    says: 'operation-failed',
    run: (visitor) => files(visitor).choose('dune', 'duplicate'),
  },
  {
    name: 'sharing a file',
    path: '/resources',
    says: 'operation-failed',
    open: (visitor) => files(visitor).choose('dune', 'share'),
    run: (visitor) => visitor.button('create-share').click(),
  },
  {
    name: 'a setting',
    path: '/settings?tab=prefer',
    says: 'service-not-reached',
    run: ({ page, texts }) => page.getByRole('switch', { name: texts['hide-comments-in-card'] }).click(),
  },
  {
    name: 'a length of cards',
    path: '/settings?tab=prefer',
    says: 'service-not-reached',
    async run(visitor) {
      await visitor.field('collapse-threshold').fill('200')
      await visitor.field('collapse-threshold').press('Enter')
    },
  },
  {
    name: 'an access token',
    path: '/settings?tab=tokens',
    says: 'service-not-reached',
    run: (visitor) => visitor.button('create-token').click(),
  },
  {
    name: 'following a site',
    path: '/hub',
    says: 'service-not-reached',
    async open(visitor) {
      await visitor.button('follow').click()
      await visitor.page.getByRole('dialog').getByRole('textbox').fill('https://notes.example')
    },
    run: (visitor) => visitor.page.getByRole('dialog').getByRole('textbox').press('Enter'),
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
  for (const { name, path, says, open, run } of commands) {
    await test.step(name, async () => {
      await page.goto(path, { waitUntil: 'networkidle' })
      await open?.(visitor)
      await context.setOffline(true)
      await run(visitor)
      await expect(visitor.message(says)).toBeVisible()
      await expect(page.locator('.overlay-toast').getByRole('listitem')).toHaveCount(1)
      await context.setOffline(false)
    })
  }
})
