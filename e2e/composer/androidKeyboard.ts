import type { Page } from '@playwright/test'

/** What the browser says on an Android phone. The editor's framework handles input differently there. */
export const androidBrowser =
  'Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/131.0.0.0 Mobile Safari/537.36'

/** Returns what composes a text, and what inserts one. No key event says which letter it was. */
export async function openKeyboard(page: Page) {
  const device = await page.context().newCDPSession(page)
  const press = async (type: () => Promise<unknown>) => {
    await device.send('Input.dispatchKeyEvent', {
      type: 'rawKeyDown',
      windowsVirtualKeyCode: 229,
      key: 'Unidentified',
    })
    await type()
    await device.send('Input.dispatchKeyEvent', {
      type: 'keyUp',
      windowsVirtualKeyCode: 229,
      key: 'Unidentified',
    })
  }
  const compose = (text: string) =>
    press(() =>
      device.send('Input.imeSetComposition', {
        text,
        selectionStart: text.length,
        selectionEnd: text.length,
      }),
    )
  const insert = (text: string) => device.send('Input.insertText', { text })
  return { press, compose, insert }
}

/** Types as the keyboards of Android phones do, which compose each word. */
export async function androidKeyboard(page: Page) {
  const { press, compose, insert } = await openKeyboard(page)
  const composeWord = async (word: string) => {
    for (let length = 1; length <= word.length; length++) await compose(word.slice(0, length))
    await insert(word)
  }
  return async (text: string) => {
    for (const part of text.match(/[\p{L}\p{M}]+|[^\p{L}\p{M}]/gu) ?? []) {
      if (part === '\n') await page.keyboard.press('Enter')
      else if (/\p{L}/u.test(part)) await composeWord(part)
      else await press(() => insert(part))
      // Nobody types the next word before this one is there.
      await page.evaluate(() => new Promise((seen) => requestAnimationFrame(() => setTimeout(seen))))
    }
  }
}

/** Writes a phrase at once, as dictation does. */
export async function dictate(page: Page, phrase: string) {
  const { compose, insert } = await openKeyboard(page)
  await compose(phrase)
  await insert(phrase)
}
