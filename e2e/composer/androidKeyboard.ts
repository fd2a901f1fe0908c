import type { Page } from '@playwright/test'

/** What the browser says on an Android phone. The editor's framework handles input differently there. */
export const androidBrowser =
  'Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/131.0.0.0 Mobile Safari/537.36'

/** Types as the keyboards of Android phones do: they compose each word, and no key event says which letter it was. */
export async function androidKeyboard(page: Page) {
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
  const compose = async (word: string) => {
    for (let length = 1; length <= word.length; length++) {
      const text = word.slice(0, length)
      await press(() =>
        device.send('Input.imeSetComposition', { text, selectionStart: length, selectionEnd: length }),
      )
    }
    await device.send('Input.insertText', { text: word })
  }
  return async (text: string) => {
    for (const part of text.match(/[\p{L}\p{M}]+|[^\p{L}\p{M}]/gu) ?? []) {
      if (part === '\n') await page.keyboard.press('Enter')
      else if (/\p{L}/u.test(part)) await compose(part)
      else await press(() => device.send('Input.insertText', { text: part }))
      // Nobody types the next word before this one is there.
      await page.evaluate(() => new Promise((seen) => requestAnimationFrame(() => setTimeout(seen))))
    }
  }
}
