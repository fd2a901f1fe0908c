import type { Locator } from '@playwright/test'
import { expect, test } from '../accounts/journey.ts'
import { Writer } from '../composer/Writer.ts'
import { touch } from '../feed/touch.ts'

test.use({ language: 'ar' })

/** The side of the screen to which the letters of a short text are nearer. */
const sideOf = (text: Locator) =>
  text.evaluate((element) => {
    const letters = document.createRange()
    letters.selectNodeContents(element)
    const { left, right } = letters.getBoundingClientRect()
    return left < window.innerWidth - right ? 'left' : 'right'
  })

test('somebody signs up in Arabic, writes in two languages, tags, opens, swipes and deletes', {
  tag: '@phone-only',
}, async ({ page, visitor, account }) => {
  await visitor.signUp(account)
  await visitor.button('continue-to-quenzo').click()
  await visitor.leaveTour()
  await page.reload()
  await visitor.button('dismiss-notification').click()

  const writer = new Writer(visitor)
  const [arabic, english] = [writer.card('حليب'), writer.card('Call Ben')]
  await writer.write('حليب وخبز #')
  await expect(visitor.field('tag')).toBeFocused()
  await page.keyboard.insertText('تسوق')
  await page.keyboard.press('Enter')
  await writer.send()
  await expect(arabic).toBeVisible()
  await writer.write('Call Ben (today).', '- milk')
  await writer.send()
  await expect(english).toBeVisible()
  expect(await sideOf(arabic.getByText('حليب'))).toBe('right')
  expect(await sideOf(english.getByText('Call Ben'))).toBe('left')
  expect(await sideOf(english.getByText('milk'))).toBe('left')

  await visitor.showSidebar()
  const tag = page.getByRole('treeitem', { name: 'تسوق' })
  await expect.poll(() => sideOf(tag.getByText('تسوق'))).toBe('right')
  await tag.click()
  await expect(english).toBeHidden()
  await writer.choose(arabic, visitor.text('edit'))
  await expect(writer.text).toContainText('حليب')
  await writer.text.press('ControlOrMeta+End')
  await page.keyboard.type(' وجبن')
  expect(await sideOf(writer.text.getByText('وجبن'))).toBe('right')
  await writer.send()
  await expect(arabic).toContainText('وجبن')

  const isReady = visitor.whenLoaded('SwipeGestures')
  await page.goto('/')
  await isReady
  await touch(english, { moveBy: 140 })
  expect(await sideOf(visitor.button('delete'))).toBe('left')
  await visitor.button('delete').click()
  await expect(english).toBeHidden()
  await expect(arabic).toBeVisible()
})
