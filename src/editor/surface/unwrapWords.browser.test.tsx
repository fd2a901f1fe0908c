import { expect, test } from 'vitest'
import { openEditor } from '../testEditor.tsx'

/** Marks a word as grammar checkers do. */
function underline(surface: Element, word: string) {
  const texts = [...surface.querySelectorAll('[data-slate-string]')].flatMap(
    ({ firstChild }) => firstChild ?? [],
  )
  const text = texts.find(({ nodeValue }) => nodeValue?.includes(word))
  if (!text?.nodeValue) throw new Error(`No "${word}"`)
  const range = document.createRange()
  range.setStart(text, text.nodeValue.indexOf(word))
  range.setEnd(text, text.nodeValue.indexOf(word) + word.length)
  range.surroundContents(document.createElement('mark'))
}

test('keys and presses reach words around which a checker has put an element', async () => {
  const { surface, type, markdown } = await openEditor('We recieve post on Friday.')
  await type('!')
  underline(surface.element(), 'recieve')
  await type('{ArrowLeft}{ArrowLeft}X')
  expect(markdown()).toBe('We recieve post on FridayX.!')
  underline(surface.element(), 'recieve')
  await surface.getByText('recieve').click()
  await type('{End}{Backspace}')
  expect(markdown()).toBe('We recieve post on FridayX.')
  underline(surface.element(), 'recieve')
  await type('{Control>}a{/Control}new')
  expect(markdown()).toBe('new')
})
