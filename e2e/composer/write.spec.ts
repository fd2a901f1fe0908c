import { expect, test } from '../accounts/journey.ts'
import { picture } from './picture.ts'
import { Writer } from './Writer.ts'

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/')
})

test('a note is written, found under its tag, changed, put away and brought back', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await writer.write(
    'Plant the beans #garden',
    ' and tell Ben #friends/ben',
    '',
    '[] soak them',
    'buy string',
  )
  if (visitor.isOnPhone) {
    for (const leave of [() => page.goBack(), () => page.keyboard.press('Escape')]) {
      await visitor.button('fullscreen').tap()
      await expect(visitor.button('exit-fullscreen')).toBeVisible()
      await leave()
      await expect(visitor.button('fullscreen')).toBeVisible()
    }
  }
  await writer.addFiles('upload-as-attachment', picture('beans.png'))
  await writer.send()

  const card = writer.card('Plant the beans')
  await expect(card).toBeVisible()
  await expect(card).not.toContainText(visitor.text('on-its-way'))
  await page.reload()
  await expect(card.getByRole('checkbox')).toHaveCount(2)
  await expect(card.getByRole('button', { name: /beans\.png/ })).toBeVisible()
  await visitor.showSidebar()
  await page.getByRole('treeitem', { name: 'friends' }).click()
  await expect(card).toBeVisible()

  await writer.choose(card, visitor.text('edit'))
  await expect(writer.text).toContainText('soak them')
  await writer.text.press('ControlOrMeta+End')
  await page.keyboard.type(' and poles')
  await writer.send()
  await expect(visitor.message('update-successfully')).toBeVisible()
  await expect(card).toContainText('string and poles')

  await writer.choose(card, visitor.text('convert-to-note'))
  await page.goto('/notes')
  await writer.choose(card, visitor.text('archive'))
  await expect(card).toBeHidden()
  await page.goto('/archived')
  await writer.choose(card, visitor.text('trash-note'))
  await expect(card).toBeHidden()
  await page.goto('/trash')
  await writer.choose(card, visitor.text('recovery'))
  await expect(card).toBeHidden()
  await page.goto('/notes')
  await expect(card).toContainText('string and poles')
})

test('whoever stops behind a word goes on with the next one', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await writer.write('Dear Karl, ')
  await page.reload()
  await writer.begin()
  await writer.text.press('ControlOrMeta+End')
  await page.keyboard.type('you')
  await expect(writer.text).toHaveText('Dear Karl, you')
})

test('what was begun under "Notes" stays a note on other pages, and what is begun anew there does not become one', {
  tag: '@phone',
}, async ({ page, visitor }) => {
  await page.goto('/notes')
  const writer = new Writer(visitor)
  await writer.write('Autumn on the river')
  await page.goto('/')
  await writer.begin()
  await writer.text.press('ControlOrMeta+End')
  await page.keyboard.type(', part one')
  await writer.send()
  await expect(page).toHaveURL(/\/notes$/)
  await expect(writer.card('Autumn on the river, part one')).toBeVisible()

  await writer.write('Winter')
  await page.goto('/')
  await writer.begin()
  await writer.text.press('ControlOrMeta+A')
  await page.keyboard.press('Delete')
  await expect(visitor.button('quenzo').last()).toBeVisible()
  await page.keyboard.type('Milk')
  await writer.send()
  await expect(writer.card('Milk')).toBeVisible()
  await expect(page).toHaveURL(/\/$/)
})

test('people write on after they have pressed a button below the text', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('Sow')
  await visitor.button('quenzo').click()
  await page.keyboard.type(' the')
  await visitor.button('upload-file').click()
  await expect(page.getByRole('menu')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('menu')).toBeHidden()
  await page.keyboard.type(' beans')
  await expect(writer.text).toHaveText('Sow the beans')
  await visitor.button('send').click()
  await expect(writer.card('Sow the beans')).toBeVisible()
  await page.keyboard.type('Water them')
  await expect(writer.text).toHaveText('Water them')
})

test('an empty to-do is not sent', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('[] ')
  await writer.send()
  await page.keyboard.type('Milk')
  await writer.send()
  await expect(page.getByRole('article')).toHaveText([/Milk/])
})

test('a note that was written on the whole screen is in sight when it is sent', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.begin()
  await visitor.button('fullscreen').click()
  await expect(page.getByRole('dialog')).toBeVisible()
  await page.keyboard.type('A wide view')
  await writer.send()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(writer.card('A wide view')).toBeVisible()
})

test('Escape closes what is open in the text, and leaves the editor open', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.write('[docs](https://example.com) :smile')
  await expect(page.getByRole('listbox')).toBeVisible()
  await page.keyboard.press('Escape')
  await writer.text.getByRole('link').click()
  await expect(visitor.button('edit-link')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(visitor.button('edit-link')).toBeHidden()
  await page.keyboard.press('End')
  await page.keyboard.type(' :unsent')
  await writer.send()
  await expect(writer.card('docs :smile :unsent')).toBeVisible()
})

test('right after Escape in an open note, a click below the text of the next one goes on there', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await writer.write('Beans')
  await writer.send()
  await writer.write('one', 'two')
  await page.keyboard.press('ArrowUp')
  const box = await writer.text.boundingBox()
  await writer.choose(writer.card('Beans'), visitor.text('edit'))
  await expect(writer.text).toBeFocused()
  await page.keyboard.press('Escape')
  await page.mouse.click(400, (box?.y ?? 0) + (box?.height ?? 0) + 3)
  // Until the dialog has faded.
  await page.keyboard.type(' and three', { delay: 80 })
  await expect(writer.text).toHaveText('onetwo and three')
})
