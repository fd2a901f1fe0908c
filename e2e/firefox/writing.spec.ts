import { expect, test } from '../accounts/journey.ts'
import { writeElsewhere } from '../notes/writing.ts'
import { Firefox, firefoxPath } from './Firefox.ts'
import { signIn } from './signIn.ts'

const editor = `document.querySelector('[data-slate-editor][contenteditable="true"]')`

/** The words of the block with the caret. */
const wordsAtCaret = `getSelection().focusNode.parentElement.closest('[data-block-id]').textContent`

test('in Firefox somebody signs in, writes with a tag and a table, and walks through a long note', async ({
  page,
  visitor,
  account,
  service,
}) => {
  test.skip(!firefoxPath, 'Firefox is not installed')
  test.setTimeout(300_000)
  await visitor.register(account)
  const days = Array.from({ length: 200 }, (_, day) => `Day ${day}`)
  await writeElsewhere(page, `# The diary\n\n${days.join('\n\n')}`)
  const firefox = await Firefox.start(firefoxPath ?? '')
  const see = (expression: string) => expect.poll(() => firefox.read(expression), { timeout: 60_000 })
  try {
    await signIn(firefox, service.origin, account)
    await see(`${editor} !== null`).toBe('true')

    await firefox.click(editor)
    await firefox.type('Sow #garden beans')
    await firefox.press('Enter')
    await firefox.type('/table')
    await see(`document.querySelector('[role="option"]') !== null`).toBe('true')
    await firefox.press('Enter')
    await see(`${editor}.querySelector('table') !== null`).toBe('true')
    await firefox.type('May')
    await firefox.press('Control', 'Enter')
    await see(
      `[...document.querySelectorAll('article table')].map((table) => table.textContent.trim())`,
    ).toBe('May')
    await see(
      `document.querySelector('article .hashtag, article a[href*="garden"], article [data-tag]') !== null`,
    ).toBe('true')

    const link = `[...document.querySelectorAll('article a')].find((link) => link.textContent.includes('The diary'))`
    await firefox.read(`${link}.scrollIntoView({ block: 'center' })`)
    await firefox.click(link)
    await see(`document.querySelector('[role="dialog"] [data-slate-editor]') !== null`).toBe('true')
    await firefox.type('e')
    const text = `document.querySelector('[role="dialog"] [data-slate-editor][contenteditable="true"]')`
    await see(`document.activeElement === ${text}`).toBe('true')
    await firefox.click(`${text}.querySelector('[data-block-id]')`)
    // As by ArrowDown, which does nothing in a window without a screen.
    const passed = [await firefox.read(wordsAtCaret)]
    for (let step = 0; step < 60; step += 1) {
      await firefox.read(`getSelection().modify('move', 'forward', 'line')`)
      const words = await firefox.read(wordsAtCaret)
      if (words !== passed.at(-1)) passed.push(words)
    }
    expect(passed.length).toBeGreaterThan(50)
    expect(passed).toEqual(['The diary', ...days].slice(0, passed.length))
  } finally {
    await firefox.close()
  }
})
