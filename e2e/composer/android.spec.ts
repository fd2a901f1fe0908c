import { expect, test } from '../accounts/journey.ts'
import { openNote, openText } from '../notes/openNote.ts'
import { readElsewhere, writeElsewhere } from '../notes/writing.ts'
import { androidBrowser, androidKeyboard, dictate } from './androidKeyboard.ts'
import { Writer } from './Writer.ts'

test.use({ userAgent: androidBrowser, serviceSettings: { hasDemoModel: true } })

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/')
})

/** What is typed, "←" and "→" for steps of the caret, with the Markdown that a desktop's keyboard gives. */
const notes: [typed: string, markdown: string][] = [
  [
    '# Tea #home now\nWith **milk** and `sugar` or ~~salt~~, cup and / or pot at 5 :tea',
    '# Tea #home now\n\nWith **milk** and `sugar` or ~~salt~~, cup and / or pot at 5 :tea',
  ],
  [
    '[] milk #shop now\nbread\n\n- one\ntwo\n\n> said',
    '- [ ] milk #shop now\n- [ ] bread\n\n* one\n* two\n\n> said',
  ],
  ['see [link](https://x.yz) then←←←←← and', 'see [link](https://x.yz) and then'],
  ['see [lik](https://x.yz) then←←←←←←n', 'see [link](https://x.yz) then'],
  ['[link](https://x.yz)←←←←my ', 'my [link](https://x.yz)'],
  ['a [link](https://x.yz)←←←←my', 'a my[link](https://x.yz)'],
  ['a [link](https://x.yz)←→ok', 'a [link](https://x.yz)ok'],
  ['#tag end←←←← more', '#tag more end'],
  ['[] bread←←←←←rye ', '- [ ] rye bread'],
]

test('words that the keyboard composes stand in the note once, where they were typed', {
  tag: '@phone-only',
}, async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  const type = await androidKeyboard(page)
  for (const [typed, markdown] of notes) {
    await test.step(typed, async () => {
      await writer.begin()
      for (const part of typed.split(/([←→])/).filter(Boolean)) {
        if (part === '←') await page.keyboard.press('ArrowLeft')
        else if (part === '→') await page.keyboard.press('ArrowRight')
        else await type(part)
      }
      const sending = page.waitForResponse(/note\.create/)
      await writer.send()
      const [answer] = await (await sending).json()
      expect.soft(await readElsewhere(page, answer.result.data.json.id)).toBe(markdown)
    })
  }
})

test('a phrase that is dictated over all words of a paragraph takes their place, and the next words follow it', {
  tag: '@phone-only',
}, async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  const type = await androidKeyboard(page)
  await writer.begin()
  await type('First\nsome words')
  await page.keyboard.press('Shift+Home')
  await dictate(page, 'much longer')
  await type(' now')
  await expect(writer.text).toHaveText(/^First\s*much longer now$/)
  const sending = page.waitForResponse(/note\.create/)
  await writer.send()
  const [answer] = await (await sending).json()
  expect(await readElsewhere(page, answer.result.data.json.id)).toBe('First\n\nmuch longer now')
})

test('undo takes back what was typed in one go, and a blank in an empty line opens the AI', {
  tag: '@phone-only',
}, async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  const type = await androidKeyboard(page)
  await writer.begin()
  await type('First\nmore words')
  await page.keyboard.press('ControlOrMeta+z')
  await expect(writer.text).toHaveText(/^First\s*$/)
  await type(' ')
  await expect(page.getByRole('combobox', { name: visitor.text('ai-editor-ask-anything') })).toBeFocused()
  await page.keyboard.press('Escape')
  await type('more')
  await expect(writer.text).toHaveText(/^First\s*more$/)
})

test('letters that change the colours of code stand in it once', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  const id = await writeElsewhere(page, '```js\nconst a = 1\n```')
  await page.goto('/')
  await openNote(visitor, 'const a')
  await expect(openText(page).locator('.hljs-keyword')).toHaveText('const')
  const type = await androidKeyboard(page)
  await page.keyboard.press('ControlOrMeta+Home')
  for (const key of ['ArrowRight', 'ArrowRight']) await page.keyboard.press(key)
  await type('bcd')
  const sending = page.waitForResponse(/note\.update/)
  await page.keyboard.press('ControlOrMeta+Enter')
  await sending
  expect(await readElsewhere(page, id)).toBe('```js\ncobcdnst a = 1\n```')
})

test('letters composed behind a commented word are saved once', { tag: '@phone-only' }, async ({
  page,
  visitor,
}) => {
  const { keyboard } = page
  const id = await writeElsewhere(page, 'Buy bread')
  await page.goto('/')
  await openNote(visitor, 'Buy bread')
  await keyboard.press('ControlOrMeta+End')
  await keyboard.press('ControlOrMeta+Shift+ArrowLeft')
  await keyboard.press('ControlOrMeta+Shift+m')
  await keyboard.type('Salted?')
  await keyboard.press('Enter')
  const commented = openText(page).locator('[data-comments]')
  await expect(commented).toHaveText('bread')
  await expect(openText(page)).toBeFocused()
  await keyboard.press('ControlOrMeta+End')
  const type = await androidKeyboard(page)
  await type('s and milk')
  await expect(commented).toHaveText('bread')
  const sending = page.waitForResponse(/note\.update/)
  await keyboard.press('ControlOrMeta+Enter')
  await sending
  expect(await readElsewhere(page, id)).toBe('Buy breads and milk')
})
