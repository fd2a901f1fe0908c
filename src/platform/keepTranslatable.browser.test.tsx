import { useState } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeAll, expect, test } from 'vitest'
import { keepTranslatable } from './keepTranslatable.ts'

beforeAll(keepTranslatable)

const host = document.createElement('div')
document.body.append(host)
const root = createRoot(host)
afterEach(() => flushSync(() => root.render(null)))

let change = (_next: string[]) => {}

function Words() {
  const [[first = '', second, third], setWords] = useState<string[]>(['one ', 'two ', 'three'])
  change = (next) => flushSync(() => setWords(next))
  return (
    <p>
      {first}
      {second && <b>{second}</b>}
      {third}
    </p>
  )
}

/** As browsers do it: some put the translation there first, and then remove the text. */
const translators = {
  replacing: (text: Text, translation: Element) => text.replaceWith(translation),
  'adding first': (text: Text, translation: Element) => {
    text.before(translation)
    text.remove()
  },
}

test.each(Object.entries(translators))('a translated page still changes, %s', async (_name, put) => {
  async function translate() {
    const texts = document.createTreeWalker(host, NodeFilter.SHOW_TEXT)
    const found: Text[] = []
    while (texts.nextNode()) if (texts.currentNode instanceof Text) found.push(texts.currentNode)
    for (const text of found) {
      const translation = document.createElement('font')
      translation.textContent = text.data.toUpperCase()
      put(text, translation)
    }
    await Promise.resolve()
  }

  flushSync(() => root.render(<Words />))
  await translate()
  expect(host.textContent).toBe('ONE TWO THREE')
  change(['uno ', 'two ', 'three'])
  expect(host.textContent).toBe('uno TWO THREE')
  await translate()
  change(['uno ', '', 'three'])
  expect(host.textContent).toBe('UNO THREE')
  change(['uno ', 'due ', 'three'])
  expect(host.textContent).toBe('UNO due three')
  await translate()
  change(['uno '])
  expect(host.textContent).toBe('UNO ')
})
