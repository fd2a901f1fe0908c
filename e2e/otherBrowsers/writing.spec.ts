import { expect, test } from '../accounts/journey.ts'
import { writeElsewhere } from '../notes/writing.ts'
import { otherBrowsers } from './otherBrowsers.ts'
import { signIn } from './signIn.ts'

const editor = `document.querySelector('[data-slate-editor][contenteditable="true"]')`

/** The words of the block with the caret. */
const wordsAtCaret = `getSelection().focusNode.parentElement.closest('[data-block-id]').textContent`

for (const Browser of otherBrowsers) {
  test(`in ${Browser.name} somebody signs in, writes with a tag and a table, and walks through a long note`, async ({
    page,
    visitor,
    account,
    service,
  }) => {
    test.skip(!Browser.isInstalled, 'not installed')
    test.setTimeout(300_000)
    await visitor.register(account)
    const days = Array.from({ length: 200 }, (_, day) => `Day ${day}`)
    await writeElsewhere(page, `# The diary\n\n${days.join('\n\n')}`)
    const browser = await Browser.start()
    const see = (expression: string) => expect.poll(() => browser.read(expression), { timeout: 60_000 })
    try {
      await signIn(browser, service.origin, account)
      await see(`${editor} !== null`).toBe('true')

      await browser.click(editor)
      await browser.type('Sow #garden beans')
      await browser.press('Enter')
      await browser.type('/table')
      await see(`document.querySelector('[role="option"]') !== null`).toBe('true')
      await browser.press('Enter')
      await see(`${editor}.querySelector('table') !== null`).toBe('true')
      await browser.type('May')
      await browser.press('Control', 'Enter')
      await see(
        `[...document.querySelectorAll('article table')].map((table) => table.textContent.trim())`,
      ).toBe('May')
      await see(
        `document.querySelector('article .hashtag, article a[href*="garden"], article [data-tag]') !== null`,
      ).toBe('true')

      const link = `[...document.querySelectorAll('article a')].find((link) => link.textContent.includes('The diary'))`
      await browser.read(`${link}.scrollIntoView({ block: 'center' })`)
      await browser.click(link)
      await see(`document.querySelector('[role="dialog"] [data-slate-editor]') !== null`).toBe('true')
      await browser.type('e')
      const text = `document.querySelector('[role="dialog"] [data-slate-editor][contenteditable="true"]')`
      await see(`document.activeElement === ${text}`).toBe('true')
      // The message that the note is created stands above the first line.
      await see(`document.querySelector('[data-sonner-toast]')`).toBe('null')
      await browser.click(`${text}.querySelector('[data-block-id]')`)
      const passed = [await browser.read(wordsAtCaret)]
      while (passed.length <= 50) {
        await browser.press('ArrowDown')
        passed.push(await browser.read(wordsAtCaret))
      }
      expect(passed).toEqual(['The diary', ...days].slice(0, 51))
    } finally {
      await browser.close()
    }
  })

  test(`in ${Browser.name} a click into a text that has lost the focus says where the next letters go`, async ({
    visitor,
    account,
    service,
  }) => {
    test.skip(!Browser.isInstalled, 'not installed')
    await visitor.register(account)
    const browser = await Browser.start()
    const see = (expression: string) => expect.poll(() => browser.read(expression), { timeout: 60_000 })
    try {
      await signIn(browser, service.origin, account)
      await see(`${editor} !== null`).toBe('true')
      await browser.click(editor)
      await browser.type('one')
      await browser.press('Enter')
      await browser.type('two')
      await browser.click('document.body')
      await see(`document.activeElement === document.body`).toBe('true')
      await browser.click(`${editor}.querySelector('[data-block-id]')`)
      await browser.type('!')
      await see(`[...${editor}.querySelectorAll('[data-block-id]')].map((block) => block.textContent)`).toBe(
        'one!,two',
      )
    } finally {
      await browser.close()
    }
  })

  test(`in ${Browser.name} the contents of a long note lead to a far heading`, async ({
    page,
    visitor,
    account,
    service,
  }) => {
    test.skip(!Browser.isInstalled, 'not installed')
    test.setTimeout(300_000)
    await visitor.register(account)
    const lines = Array.from({ length: 200 }, (_, line) =>
      line % 20 === 0 ? `## Part ${line}` : `Line ${line}`,
    )
    await writeElsewhere(page, `# The diary\n\n<toc />\n\n${lines.join('\n\n')}`)
    const browser = await Browser.start()
    const see = (expression: string) => expect.poll(() => browser.read(expression), { timeout: 60_000 })
    const find = (selector: string, text: string) =>
      `[...document.querySelectorAll('[role="dialog"] ${selector}')].find((element) => element.textContent === '${text}')`
    try {
      await signIn(browser, service.origin, account)
      const link = `[...document.querySelectorAll('article a')].find((link) => link.textContent.includes('The diary'))`
      await see(`${link} !== undefined`).toBe('true')
      await browser.click(link)
      await see(`document.querySelector('[role="dialog"] [data-slate-editor]') !== null`).toBe('true')
      await browser.type('e')
      await see(`${find('.contents-entry', 'Part 100')} !== undefined`).toBe('true')
      await browser.click(find('.contents-entry', 'Part 100'))
      const top = `${find('h2', 'Part 100')}.getBoundingClientRect().top`
      await see(`${top} > 0 && ${top} < innerHeight / 4`).toBe('true')
    } finally {
      await browser.close()
    }
  })
}
