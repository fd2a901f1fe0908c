import { expect, test } from '../accounts/journey.ts'
import { Writer } from '../composer/Writer.ts'
import { callElsewhere, writeElsewhere } from '../notes/writing.ts'
import { barriersOn } from './barriers.ts'

test('menus and dialogs are open to everybody', async ({ page, visitor, account }) => {
  // It opens the page once for each.
  test.slow()
  await visitor.register(account)
  await writeElsewhere(page, 'Sow the beans #garden')
  await callElsewhere(page, 'note.create', {
    content: `# Green tea\n\n${'Steep it slowly. '.repeat(80)}`,
    type: 'NOTE',
  })
  const writer = new Writer(visitor)
  const card = writer.card('Sow the beans')
  const write = async (text: string) => {
    await writer.begin()
    await page.keyboard.type(text)
  }
  const settings = (tab: string, button: string) => async () => {
    await page.goto(`/settings?tab=${tab}`)
    await visitor.button(button).click()
  }

  const ways: Record<string, () => Promise<unknown>> = {
    'the menu of a note': () => card.getByRole('button', { name: visitor.text('more'), exact: true }).click(),
    'its link': () => writer.choose(card, visitor.text('share')),
    'its editor': () => writer.choose(card, visitor.text('edit')),
    'the search': async () => {
      await page.keyboard.press('ControlOrMeta+k')
      await page.getByRole('dialog').getByRole('combobox').fill('beans')
      await expect(page.getByRole('option', { name: 'beans' })).toBeVisible()
    },
    'the filter': () => visitor.button('filter').click(),
    'the walk': async () => {
      await visitor.button('open-random-walk').click()
      // Its notes fade in one after the other.
      await expect(page.locator('.walk')).toHaveAttribute('data-phase', 'ready')
    },
    'the menu of blocks': () => write('/'),
    'the toolbar of selected words': async () => {
      await write('Some words')
      await page.keyboard.press('ControlOrMeta+a')
    },
    'an article': async () => {
      await page.goto('/notes')
      await page.getByRole('link', { name: 'Green tea' }).click()
    },
    'the deletion of the account': settings('basic', 'delete-account'),
    'an import': settings('import', 'start-import'),
  }
  const focused = page.locator(':focus')
  const roles = ['dialog', 'menu', 'textbox'].map((role) => `[role="${role}"]`)
  const inside = page.locator(roles.flatMap((role) => [role, `${role} *`]).join())
  for (const [name, open] of Object.entries(ways)) {
    await test.step(name, async () => {
      await page.goto('/')
      await card.getByRole('button', { name: visitor.text('more'), exact: true }).focus()
      await open()
      const opened = page.locator('[role="dialog"], [role="menu"], [role="toolbar"], [role="listbox"]')
      await expect(opened.filter({ visible: true }).first()).toBeVisible()
      expect.soft(await barriersOn(page), name).toEqual([])
      await expect.soft(focused.and(inside), `${name} has no focus`).toBeAttached({ timeout: 5000 })
      const address = page.url()
      await page.keyboard.press('Escape')
      // Until it has faded out.
      await page.waitForTimeout(500)
      // Settings that were opened by their address have nothing to give the focus back to.
      if (page.url() === address)
        await expect.soft(focused, `${name} loses the focus`).toBeAttached({ timeout: 5000 })
    })
    // What was typed would still be there at the next step.
    await page.evaluate(() => {
      const drafts = Object.keys(localStorage).filter((key) => key.startsWith('createModeNote'))
      for (const key of drafts) localStorage.removeItem(key)
    })
  }
})
