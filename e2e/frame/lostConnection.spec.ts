import type { Locator } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { callElsewhere, writeElsewhere } from '../notes/writing.ts'

test.use({ expectedErrors: [/ERR_/] })

/** What a click opens. */
interface Offer {
  name: string
  /** The name of the file with its code, as a pattern. */
  code: string
  isInSidebar?: boolean
  control: (visitor: Visitor) => Locator
  opened: (visitor: Visitor) => Locator
}

const card = ({ page }: Visitor) => page.getByRole('article').filter({ hasText: 'Sow the beans' })
const menu = ({ page }: Visitor) => page.getByRole('menu')
const dialog = ({ page }: Visitor) => page.getByRole('dialog')

const tagMenu: Offer = {
  name: 'the menu of a tag',
  code: 'TagMenu',
  isInSidebar: true,
  control: (visitor) => visitor.page.getByRole('button', { name: `${visitor.text('more')}: garden` }),
  opened: menu,
}

const offers: Offer[] = [
  tagMenu,
  {
    name: 'the time of a note',
    code: 'NoteEditTimeDialog',
    control: (visitor) => card(visitor).getByRole('button', { description: visitor.text('edit-time') }),
    opened: dialog,
  },
  {
    name: 'the menu of a note',
    code: 'QuenzoRightClickMenu',
    control: (visitor) => card(visitor).getByRole('button', { name: visitor.text('more'), exact: true }),
    opened: menu,
  },
  {
    name: 'a picture',
    code: 'PhotoViewer',
    control: (visitor) => card(visitor).getByRole('button', { name: 'Beans' }),
    opened: (visitor) => visitor.page.getByRole('dialog', { name: visitor.text('preview') }),
  },
  {
    name: 'an article',
    code: 'FullscreenNote',
    control: ({ page }) => page.getByRole('link', { name: 'On gardens' }),
    opened: dialog,
  },
  {
    name: 'the user menu',
    code: 'User(Dropdown|Sheet)',
    isInSidebar: true,
    control: (visitor) => visitor.page.getByRole('button', { name: visitor.text('basic-information') }),
    opened: (visitor) => visitor.page.getByText(visitor.text('logout'), { exact: true }),
  },
]

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  await callElsewhere(page, 'note.create', { title: 'On gardens', content: 'It rains. '.repeat(120) })
  await writeElsewhere(page, 'Sow the beans in the #garden\n\n![Beans](/logo.png)')
})

const open = async (visitor: Visitor, { isInSidebar, control }: Offer) => {
  if (isInSidebar) await visitor.showSidebar()
  // The button of a tag only shows in the row that people are in.
  await control(visitor).focus()
  // A message that slides under a resting mouse stays there, and covers the button.
  if (visitor.isOnPhone) await control(visitor).tap()
  else await control(visitor).click()
}

for (const offer of offers) {
  test(`${offer.name} says that it is not there yet, and opens at the next click`, async ({
    page,
    visitor,
  }) => {
    const code = new RegExp(`/${offer.code}-`)
    await page.route(code, (route) => route.abort())
    await page.goto('/all')
    await open(visitor, offer)
    await expect(visitor.message('not-loaded')).toBeVisible()
    await expect(offer.opened(visitor)).toBeHidden()
    await expect(card(visitor)).toBeVisible()
    await page.unroute(code)
    // By keyboard, as the message may cover it.
    await offer.control(visitor).press('Enter')
    await expect(offer.opened(visitor)).toBeVisible()
  })
}

/** What a mouse does besides clicking. */
const gestures = [
  {
    name: 'dragging',
    code: /\bDragLayer-/,
    async begin(visitor: Visitor) {
      await visitor.page.getByRole('button', { name: `${visitor.text('notes')} · ` }).hover()
      await visitor.page.mouse.down()
    },
  },
  {
    name: 'a tooltip',
    code: /\boverlays-/,
    begin: (visitor: Visitor) => visitor.button('collapse-sidebar').hover(),
  },
]

for (const { name, code, begin } of gestures) {
  test(`${name} says that it is not there yet`, async ({ page, visitor }) => {
    await page.route(code, (route) => route.abort())
    await page.goto('/all')
    await expect(async () => {
      await page.mouse.up()
      await begin(visitor)
      await expect(visitor.message('not-loaded')).toBeVisible({ timeout: 2000 })
    }).toPass()
    // The next journey may get the same page, and its mouse.
    await page.mouse.up()
  })
}

test('without a connection, everything opens that was there after the first notes', {
  tag: '@phone',
}, async ({ page, context, visitor }) => {
  const isReady = visitor.whenLoaded(...offers.map(({ code }) => code))
  await page.goto('/all')
  await isReady
  await context.setOffline(true)
  for (const offer of offers) {
    await open(visitor, offer)
    await expect(offer.opened(visitor)).toBeVisible()
    await page.keyboard.press('Escape')
    await expect(offer.opened(visitor)).toBeHidden()
    if (offer.isInSidebar && visitor.isOnPhone) await page.keyboard.press('Escape')
  }
  await expect(visitor.message('not-loaded')).toBeHidden()

  await open(visitor, tagMenu)
  await page.getByRole('menuitem', { name: visitor.text('update-tag-icon') }).click()
  await expect(visitor.message('not-loaded')).toBeVisible()
  await expect(dialog(visitor).filter({ hasText: 'Emoji' })).toBeHidden()
  await open(visitor, tagMenu)
  await page.getByRole('menuitem', { name: visitor.text('delete-only-tag') }).click()
  await visitor.button('delete-only-tag').click()
  await expect(visitor.message('service-not-reached')).toBeVisible()
})

test('a page that was never open waits for the connection, and the others stay within reach', async ({
  page,
  context,
  visitor,
}) => {
  await page.goto('/all', { waitUntil: 'networkidle' })
  await expect(page.getByRole('article').first()).toBeVisible()
  await context.setOffline(true)
  const statistics = page.getByRole('link', { name: visitor.text('analytics'), exact: true })
  await statistics.click()
  await expect(page.getByRole('heading', { name: visitor.text('service-away') })).toBeVisible()
  await expect(visitor.message('not-loaded')).toBeHidden()
  await page.goBack()
  await expect(page.getByRole('article').first()).toBeVisible()
  await statistics.click()
  await context.setOffline(false)
  await expect(page.getByRole('heading', { name: visitor.text('active-days'), exact: true })).toBeVisible()
})
