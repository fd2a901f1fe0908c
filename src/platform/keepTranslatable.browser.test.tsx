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

/** Texts without elements of their own, which change places. */
const Word = ({ word }: { word: string }) => word
const showWords = (...words: string[]) =>
  flushSync(() =>
    root.render(
      <p>
        {words.map((word) => (
          <Word key={word} word={word} />
        ))}
      </p>,
    ),
  )

/** As browsers do it: some put the translation there first, and then remove the text. */
const translators = {
  replacing: (text: Text, translation: Element) => text.replaceWith(translation),
  'adding first': (text: Text, translation: Element) => {
    text.before(translation)
    text.remove()
  },
}

async function translate(put = translators.replacing) {
  const texts = document.createTreeWalker(host, NodeFilter.SHOW_TEXT)
  const found: Text[] = []
  while (texts.nextNode()) if (texts.currentNode instanceof Text) found.push(texts.currentNode)
  for (const text of found) {
    if (text.parentElement?.nodeName === 'FONT') continue
    const translation = document.createElement('font')
    translation.textContent = text.data.toUpperCase()
    translation.title = text.data
    put(text, translation)
  }
  await Promise.resolve()
}

async function showOriginal() {
  for (const translation of host.querySelectorAll('font')) translation.replaceWith(translation.title)
  await Promise.resolve()
}

test.each(Object.entries(translators))('a translated page still changes, %s', async (_name, put) => {
  flushSync(() => root.render(<Words />))
  await translate(put)
  expect(host.textContent).toBe('ONE TWO THREE')
  change(['uno ', 'two ', 'three'])
  expect(host.textContent).toBe('uno TWO THREE')
  await translate(put)
  change(['uno ', '', 'three'])
  expect(host.textContent).toBe('UNO THREE')
  change(['uno ', 'due ', 'three'])
  expect(host.textContent).toBe('UNO due three')
  await translate(put)
  change(['uno '])
  expect(host.textContent).toBe('UNO ')
})

test('a page changes after its translation was switched off', async () => {
  flushSync(() => root.render(<Words />))
  await translate()
  await showOriginal()
  change(['uno ', '', 'tre'])
  expect(host.textContent).toBe('uno tre')
  await translate()
  await showOriginal()
  change(['uno '])
  expect(host.textContent).toBe('uno ')
})

test('translated texts change places', async () => {
  showWords('a', 'b', 'c')
  await translate()
  showWords('c', 'b', 'a')
  expect(host.textContent?.toLowerCase()).toBe('cba')
  await translate()
  showWords('b', 'a')
  expect(host.textContent?.toLowerCase()).toBe('ba')
})

test('a text that moves beside a translation does not take its place', async () => {
  showWords('a', 'b')
  await translate()
  showWords('a', 'b', 'c', 'd')
  showWords('d', 'a', 'b', 'c')
  await Promise.resolve()
  showWords('a', 'b', 'd', 'c')
  expect(host.textContent?.toLowerCase()).toBe('abdc')
})
