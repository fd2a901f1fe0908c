import { TextApi } from 'platejs'
import { expect, test, vi } from 'vitest'
import { cdp, page } from 'vitest/browser'
import { openEditor } from '../../testEditor.tsx'

const compose = (text: string) =>
  cdp().send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
const commit = (text: string) => cdp().send('Input.insertText', { text })

test('text composed by an input method is inserted once, and can be undone', async () => {
  const editor = await openEditor('- one')
  for (const text of ['n', 'ni', 'ni h', 'ni hao']) await compose(text)
  await commit('你好')
  await editor.type('!')
  expect(editor.markdown()).toBe('- one你好!')
  await editor.type('{Enter}')
  await compose('ma')
  await commit('吗')
  expect(editor.markdown()).toBe('- one你好!\n- 吗')
  await editor.type('{Control>}zzzz{/Control}')
  expect(editor.markdown()).toBe('- one')
})

test('keys of a composition are ignored by the note and by inputs in it', async () => {
  const onQuickSend = vi.fn()
  const editor = await openEditor('', { onQuickSend })
  const press = (element: Element, key: string, init = {}) =>
    element.dispatchEvent(
      new KeyboardEvent('keydown', { key, isComposing: true, bubbles: true, cancelable: true, ...init }),
    )
  await editor.type('a')
  press(editor.surface.first().element(), 'Enter', { ctrlKey: true })
  expect(onQuickSend).not.toHaveBeenCalled()

  await editor.type(' #wo')
  const field = page.getByRole('combobox').element()
  for (const key of ['Enter', 'Escape', 'Backspace', ' ']) press(field, key)
  expect(page.getByRole('combobox').element()).toBe(field)
  await editor.type('{Control>}{Enter}{/Control}')
  expect(onQuickSend).toHaveBeenCalledTimes(1)
})

test('a word composed behind a tag is text, as if it were typed', async () => {
  const editor = await openEditor()
  await editor.type('Buy #garden ')
  await compose('to')
  await commit('tools')
  await editor.type('{Enter}Call')
  expect(editor.markdown()).toBe('Buy #garden tools\n\nCall')
})

test('words composed beside a link are no part of it', async () => {
  const editor = await openEditor('see [link](https://x.y)')
  for (const keys of ['{ArrowLeft>4/}', '{End}']) {
    await editor.type(keys)
    await compose('ni')
    await commit('你')
  }
  expect(editor.markdown()).toBe('see 你[link](https://x.y)你')
})

test('words composed behind a commented word stand there once, and are not commented', async () => {
  const { editor, surface, type, markdown } = await openEditor('the bread now')
  const range = { anchor: { path: [0, 0], offset: 4 }, focus: { path: [0, 0], offset: 9 } }
  editor.tf.setNodes({ comment: true, comment_a: true }, { at: range, match: TextApi.isText, split: true })
  editor.tf.select({ path: [0, 1], offset: 5 })
  for (const [typed, word] of [
    ['s', 's'],
    ['ni', '你'],
    ['hao', '好'],
  ] as const) {
    await compose(typed)
    await commit(word)
  }
  await type('!')
  expect(markdown()).toBe('the breads你好! now')
  await expect.element(surface).toHaveTextContent('the breads你好! now')
  expect(surface.element().querySelector('[data-comments]')?.textContent).toBe('bread')
})

test('full-width characters of an input method open the lists of tags and blocks', async () => {
  const editor = await openEditor()
  await compose('＃')
  await commit('＃')
  await compose('しごと')
  await commit('しごと')
  await editor.type('{Enter}{Enter}')
  await compose('／')
  await commit('／')
  await editor.type('ul{Enter}one{Enter}')
  await compose('／')
  await commit('／')
  await editor.type('{Escape}two')
  expect(editor.markdown()).toBe('#しごと\n\n- one\n- ／two')
})

test('characters that arrive singly behind "#", as from dictation, stay in order', async () => {
  const editor = await openEditor()
  for (const character of '#中文字') await commit(character)
  expect(editor.markdown()).toBe('#中文字')
})

test('Shift+Tab moves an item out, and leaves the text where nothing can move', async () => {
  const editor = await openEditor('- one\n- two')
  await editor.type('{Tab}{Shift>}{Tab}{/Shift}!')
  expect(editor.markdown()).toBe('- one\n- two!')
  await editor.type('{Enter}{Enter}plain{Shift>}{Tab}{/Shift}')
  await expect.element(editor.surface.first()).not.toHaveFocus()
})
