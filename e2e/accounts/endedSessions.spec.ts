import type { BrowserContext } from '@playwright/test'
import { beginDrawing } from '../composer/beginDrawing.ts'
import { Writer } from '../composer/Writer.ts'
import { choose, holdBack } from '../feed/reading.ts'
import { withMicrophone } from '../microphone.ts'
import { noteStore, writeElsewhere } from '../notes/writing.ts'
import { openBlog } from '../publishing/blogging.ts'
import { expect, newAccount, test } from './journey.ts'
import { nameOf, Visitor } from './Visitor.ts'

test.use({
  launchOptions: withMicrophone,
  expectedErrors: [/status of 401|Failed to (upload|save|use workers)/],
})

interface Place {
  visitor: Visitor
  context: BrowserContext
}

/** What people do when their session ends, and where they find it afterwards. */
const work = {
  'a recording': {
    async begin({ visitor, context }: Place) {
      await context.grantPermissions(['microphone'])
      if (visitor.isOnPhone) await visitor.button('new-note').click({ delay: 700 })
      else await visitor.button('recording').click()
      await visitor.button('grant-microphone-permission').click()
      await expect(visitor.page.getByRole('timer')).toContainText(/00:0[2-9]/)
    },
    async find(visitor: Visitor) {
      // Its name goes on with "Unsent text" once that has loaded.
      const button = visitor.page.getByRole('button', { name: visitor.text('new-note') })
      if (visitor.isOnPhone) await button.click()
      await expect(visitor.page.locator('.composer').getByText(/^00:([1-9]\d|0[2-9])$/)).toBeVisible()
    },
  },
  'a drawing': {
    begin: ({ visitor }: Place) => beginDrawing(new Writer(visitor)),
    find: (visitor: Visitor) => expect(visitor.button('edit-drawing')).toHaveCount(1),
  },
  'a changed form': {
    async begin({ visitor }: Place) {
      await openBlog(visitor.page)
      await visitor.page.goto('/settings?tab=blog', { waitUntil: 'networkidle' })
      await visitor.field('short-introduction').fill('Low water')
    },
    find: (visitor: Visitor) => expect(visitor.field('short-introduction')).toHaveValue('Low water'),
  },
  'a comment and a question': {
    async begin({ visitor }: Place) {
      const { page } = visitor
      await writeElsewhere(page, 'Sow the beans')
      await page.reload()
      await choose(visitor, page.getByRole('article'), 'comment')
      await commentOn(visitor).fill('These?')
      await page.getByRole('link', { name: visitor.text('ai'), exact: true }).click()
      await question(visitor).fill('When?')
    },
    async find(visitor: Visitor) {
      const { page } = visitor
      await expect(question(visitor)).toHaveValue('When?')
      await page.goto('/')
      await choose(visitor, page.getByRole('article'), 'comment')
      await expect(commentOn(visitor)).toHaveValue('These?')
    },
  },
}

const commentOn = (visitor: Visitor) => visitor.page.getByRole('textbox', { name: visitor.text('comment') })
const question = (visitor: Visitor) =>
  visitor.page.getByRole('textbox', { name: visitor.text('search-quenzo-content-or-help-create') })

/** As when the window is shown again. */
const askWhoIsThere = ({ page }: Visitor) =>
  page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))

/** Holds the call back, so that no other one is refused before it. */
async function pressTooLate({ visitor, context }: Place, button: string, call: RegExp) {
  const saving = await holdBack(visitor.page, call)
  await visitor.button(button).click()
  await saving.asked
  await context.clearCookies()
  saving.release()
}

const ends = {
  async 'a call is refused'({ visitor, context }: Place) {
    await context.clearCookies()
    await (await noteStore(visitor.page)).evaluate(
      (notes) => void notes?.upsertNote.call({ id: 'another', content: 'Changed' }),
    )
  },
  'saving is refused': (place: Place) => pressTooLate(place, 'save-changes', /blog\.settings/),
  'its upload is refused': (place: Place) => pressTooLate(place, 'done', /file\/upload/),
  async 'the answer names nobody'({ visitor, context }: Place) {
    await context.clearCookies()
    await askWhoIsThere(visitor)
  },
  async 'the answer names another person'({ visitor, context }: Place) {
    const next = newAccount()
    const other = new Visitor(await context.newPage(), 'en')
    await other.arrive()
    await other.register(next)
    await other.signIn(next.email, next.password)
    await expect(other.userMenu(nameOf(next))).toBeVisible()
    await visitor.page.bringToFront()
    await askWhoIsThere(visitor)
    await expect(visitor.userMenu(nameOf(next))).toBeVisible()
    await visitor.signOut()
  },
}

const cases: [work: keyof typeof work, end: keyof typeof ends, tag?: string][] = [
  ['a recording', 'a call is refused', '@phone'],
  ['a recording', 'the answer names nobody'],
  ['a recording', 'the answer names another person'],
  ['a drawing', 'its upload is refused'],
  ['a drawing', 'the answer names nobody'],
  ['a drawing', 'the answer names another person'],
  ['a changed form', 'saving is refused'],
  ['a comment and a question', 'the answer names nobody'],
]

for (const [name, end, tag] of cases) {
  test(`${name} outlives the session: ${end}`, { tag }, async ({ page, context, visitor, account }) => {
    await visitor.register(account)
    await visitor.openToTheEnd()
    await work[name].begin({ visitor, context })
    await ends[end]({ visitor, context })
    await expect(visitor.button('sign-in')).toBeVisible()
    await expect(page.getByRole('dialog')).toHaveCount(0)
    await visitor.signIn(account.email, account.password)
    await work[name].find(visitor)
  })
}
