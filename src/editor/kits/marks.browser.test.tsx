import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openEditor } from '../testEditor.tsx'

test.each([
  // Typing continues outside of code that was just closed, and inside of code that the caret enters.
  ['`ab`c', '`ab`c'],
  ['`ab` c{ArrowLeft>2/}x', '`ab`x c'],
  ['`ab` c{ArrowLeft>3/}x', '`abx` c'],
  ['`ab` c{ArrowLeft>4/}x', '`axb` c'],
  ['`ab` c{ArrowLeft>4/}{ArrowRight}x', '`abx` c'],
  ['`ab` c{ArrowLeft>4/}{ArrowRight>2/}x', '`ab`x c'],
  ['a `bc` d{ArrowLeft>5/}x', 'a `xbc` d'],
  ['a `bc` d{ArrowLeft>6/}x', 'a x`bc` d'],
  ['{Control>}b{/Control}ab{Control>}b{/Control}c', '**ab**c'],
  ['{Control>}i{/Control}ab', '_ab_'],
  ['{Control>}e{/Control}ab', '`ab`'],
  ['{Control>}{Shift>}x{/Shift}{/Control}ab', '~~ab~~'],
  ['{Control>}{Shift>}h{/Shift}{/Control}ab', '<mark>ab</mark>'],
  ['{Control>}.{/Control}{Control>},{/Control}ab', '<sub>ab</sub>'],
  ['==ab== c', '<mark>ab</mark> c'],
  ['****', '\\*\\*\\*\\*'],
  ['a*b* and * b*', 'a\\*b\\* and \\* b\\*'],
])('%s gives %s', async (keys, markdown) => {
  const editor = await openEditor()
  await editor.type(keys)
  expect(editor.markdown()).toBe(markdown)
})

test.each([
  ['a{Control>}{Alt>}2{/Alt}{/Control}', '## a'],
  ['a{Control>}{Alt>}2{/Alt}{/Control}{Control>}{Alt>}2{/Alt}{/Control}', 'a'],
  ['a{Control>}{Alt>}2{/Alt}{/Control}{Control>}{Alt>}0{/Alt}{/Control}', 'a'],
  ['a{Control>}{Shift>}.{/Shift}{/Control}', '> a'],
  ['a{Control>}{Alt>}8{/Alt}{/Control}', '```\na\n```'],
  ['a{Control>}{Enter}{/Control}b', 'a\n\nb'],
  ['a{Control>}{Shift>}{Enter}{/Shift}{/Control}b', 'b\n\na'],
  ['- a{Enter}{Tab}b{Enter}{Shift>}{Tab}{/Shift}c', '- a\n  - b\n- c'],
  ['- a{Enter}{Enter}b', '- a\n\nb'],
  ['- a{ArrowLeft}{Backspace}', 'a'],
  ['# {Enter}a', 'a'],
  ['# a{Enter}b', '# a\n\nb'],
  ['> a{Enter}{Enter}b', '> a\n\nb'],
])('blocks: %s gives %s', async (keys, markdown) => {
  const editor = await openEditor()
  await editor.type(keys)
  expect(editor.markdown()).toBe(markdown)
})

test.each([
  ['color: red', { color: 'rgb(255, 0, 0)' }],
  ['background-color: blue', { backgroundColor: 'rgb(0, 0, 255)' }],
  ['font-family: serif', { fontFamily: 'serif' }],
  ['font-size: 20px', { fontSize: '20px' }],
  ['font-size: 5000px', { fontSize: '96px' }],
])('text is rendered with %s', async (style, drawn) => {
  await openEditor(`a <span style="${style}">styled</span>`)
  const span = page.getByText('styled').element().closest('span[style]')
  expect(span && getComputedStyle(span)).toMatchObject(drawn)
})

test.each([
  ['a picture', '![a](/b)'],
  ['code', '```\na\n```'],
])('%s that is a task can be ticked', async (_, note) => {
  const { editor } = await openEditor(note)
  editor.tf.setNodes({ listStyleType: 'todo', indent: 1, checked: false }, { at: [0] })
  await page.getByRole('checkbox').click()
  expect(editor.children[0]?.checked).toBe(true)
})
