import { afterEach, expect, test } from 'vitest'
import { moveBetweenButtons } from './moveBetweenButtons.ts'

const button = (text: string) => Object.assign(document.createElement('button'), { textContent: text })

afterEach(() => document.body.replaceChildren())

test('Tab reaches the first button of a toolbar, also if it has loaded last, or else the last one used', async () => {
  const toolbar = document.createElement('div')
  toolbar.append(button('Full screen'))
  document.body.append(toolbar)
  moveBetweenButtons(toolbar)
  toolbar.prepend(button('Bold'), button('Table'))
  const stops = () => [...toolbar.querySelectorAll('[tabindex="0"]')].map(({ textContent }) => textContent)
  await expect.poll(stops).toEqual(['Bold'])

  toolbar.querySelectorAll('button')[1]?.focus()
  toolbar.append(button('Close'))
  await expect.poll(stops).toEqual(['Table'])
})
