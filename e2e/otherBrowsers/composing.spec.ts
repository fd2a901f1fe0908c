import { expect, test } from '../accounts/journey.ts'
import { Firefox } from './Firefox.ts'
import { signIn } from './signIn.ts'

const editor = `document.querySelector('[data-slate-editor][contenteditable="true"]')`

test('in Firefox, words composed at both edges of a link are saved', async ({
  visitor,
  account,
  service,
}) => {
  test.skip(!Firefox.isInstalled, 'not installed')
  await visitor.register(account)
  const browser = await Firefox.start()
  const see = (expression: string) => expect.poll(() => browser.read(expression), { timeout: 20_000 })
  const move = async (key: 'ArrowLeft' | 'ArrowRight', times: number) => {
    for (let time = 0; time < times; time += 1) await browser.press(key)
  }
  const composeWords = async () => {
    await browser.compose('n', 'ni', '你')
    await browser.compose('h', 'hao', '好')
  }
  try {
    await signIn(browser, service.origin, account)
    await see(`${editor} !== null`).toBe('true')
    await browser.click(editor)
    await browser.type('see https://x.yz now')
    // The caret is in the link if it comes from there.
    await move('ArrowLeft', 'z now'.length)
    await move('ArrowRight', 1)
    await composeWords()
    await move('ArrowLeft', 'https://x.yz你好'.length)
    await composeWords()
    await browser.press('Control', 'Enter')
    await see(`document.querySelector('article')?.textContent`).toContain('see 你好https://x.yz你好 now')
  } finally {
    await browser.close()
  }
})
