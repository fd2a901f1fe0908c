import type { Locator } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { writeElsewhere } from '../notes/writing.ts'

/** Milliseconds in which a closing menu has removed its entry from the history. */
const closingTime = 300

/** Presses the place of the link, whatever covers it there. */
async function press({ page, isOnPhone }: Visitor, link: Locator) {
  const { x, y, width, height } = (await link.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
  if (isOnPhone) await page.touchscreen.tap(x + width / 2, y + height / 2)
  else await page.mouse.click(x + width / 2, y + height / 2)
  await expect(page.locator('.overlay-floating')).toHaveCount(0)
  await page.waitForTimeout(closingTime)
}

const titles: Record<string, string> = {
  '/': 'quenzo',
  '/notes': 'notes',
  '/all': 'total',
  '/trash': 'trash',
}

/** Address and page must agree. */
async function expectPage(visitor: Visitor, address: string) {
  const { origin, href, pathname } = new URL(visitor.page.url())
  expect(decodeURIComponent(href)).toBe(origin + address)
  await expect(visitor.page.locator('h1')).toHaveText(visitor.text(titles[pathname] ?? ''))
}

const menus = {
  'the menu of a note': (visitor: Visitor) =>
    visitor.page
      .getByRole('article')
      .getByRole('button', { name: visitor.text('more') })
      .click(),

  async 'the menu of a tag'(visitor: Visitor) {
    await visitor.showSidebar()
    await visitor.page.getByRole('treeitem', { name: 'garden' }).hover()
    await visitor.page.getByRole('button', { name: `${visitor.text('more')}: garden` }).click()
  },

  'the tags to insert': (visitor: Visitor) => visitor.button('insert-hashtag').click(),
}

const entryOf = (visitor: Visitor, navigation: string) =>
  visitor.page
    .getByRole('navigation', { name: visitor.text(navigation) })
    .getByRole('link', { name: visitor.text('notes'), exact: true })

const links = {
  'an entry of the sidebar': {
    find: (visitor: Visitor) => entryOf(visitor, 'sidebar-customization'),
    address: '/notes',
    before: '/',
  },
  'an entry of the bottom bar': {
    find: (visitor: Visitor) => entryOf(visitor, 'menu'),
    address: '/notes',
    before: '/',
  },
  'a tag in a text': {
    find: ({ page }: Visitor) => page.getByRole('link', { name: '#garden' }),
    address: '/all?searchText=#garden',
    before: '/',
  },
  // It takes the place of the page before.
  'a tag in the sidebar': {
    find: ({ page }: Visitor) => page.getByRole('treeitem', { name: 'garden' }),
    address: '/all?tagId=1&tagPath=garden',
    before: '/trash',
  },
}

const ways: Record<'wide' | 'phone', [keyof typeof menus, keyof typeof links][]> = {
  wide: [
    ['the menu of a note', 'an entry of the sidebar'],
    ['the menu of a tag', 'a tag in the sidebar'],
    ['the tags to insert', 'a tag in the sidebar'],
    ['the tags to insert', 'a tag in a text'],
  ],
  phone: [
    ['the menu of a note', 'an entry of the bottom bar'],
    ['the menu of a note', 'a tag in a text'],
    ['the menu of a tag', 'a tag in the sidebar'],
    ['the menu of a tag', 'an entry of the sidebar'],
  ],
}

test('a link beside an open menu leads where it says, or only closes the menu', { tag: '@phone' }, async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  // The tag stands where no menu covers it.
  await writeElsewhere(page, visitor.isOnPhone ? '#garden Sow' : 'Sow the #garden')
  for (const [menu, link] of ways[visitor.isOnPhone ? 'phone' : 'wide']) {
    await test.step(`${link} beside ${menu}`, async () => {
      const { find, address, before } = links[link]
      await page.goto('/trash')
      // By then the code of the other pages has loaded, and they open at once.
      await page.goto('/', { waitUntil: 'networkidle' })
      await menus[menu](visitor)
      await press(visitor, find(visitor))
      // A page may open a moment later, and a second press would open it twice.
      const hasLeft = page.waitForURL(({ pathname }) => pathname !== '/', { timeout: 2000 })
      const onlyCloses = await hasLeft.then(
        () => false,
        () => true,
      )
      if (onlyCloses) {
        await expectPage(visitor, '/')
        await press(visitor, find(visitor))
      }
      await expectPage(visitor, address)
      await page.reload()
      await expectPage(visitor, address)
      await page.goBack()
      await expectPage(visitor, before)
    })
  }
})
