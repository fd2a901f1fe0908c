import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { openEditor } from '../../testEditor.tsx'
import { setTagSuggestionSource } from './tagSuggestions.ts'

const tags = ['work', 'work/project', 'idea']
setTagSuggestionSource(() => tags.map((path) => ({ key: path, text: path })))

const options = () =>
  page
    .getByRole('option')
    .elements()
    .map(({ textContent }) => textContent)

test('finds tags by word prefixes, and creates new ones', async () => {
  const editor = await openEditor()
  await editor.type('See #')
  expect(options()).toEqual(['#work', '#work/project', '#idea'])
  await editor.type('wo')
  await expect.poll(options).toEqual(['Create tag “wo”', '#work', '#work/project'])
  await editor.type('rk')
  await expect.poll(options).toEqual(['#work', '#work/project'])
  await editor.type('{ArrowDown}{Enter} now')
  expect(editor.markdown()).toBe('See #work/project now')
  await editor.type(' #new{Enter}')
  expect(editor.markdown()).toBe('See #work/project now #new')
})

test.each([
  ['Buy #garden tools tomorrow{Enter}Call mum', 'Buy #garden tools tomorrow\n\nCall mum'],
  ['#work/project, then', '#work/project, then'],
  ['#work{Enter} and #idea {Enter}!', '#work and #idea\n\n!'],
  ['to #work {Enter}#new {Tab}#soon {ArrowDown}{ArrowUp}{Enter}on', 'to #work\n\n#new #soon\n\non'],
  ['to #work {ArrowDown}{Enter}, too', 'to #work, too'],
  ['a #! b', 'a #! b'],
  ['#كتاب، و', '#كتاب، و'],
  ['#《三体》好{Enter}{Enter}#п’ять ok', '#《三体》好\n\n#п’ять ok'],
])('a tag ends where the text goes on: %s', async (keys, markdown) => {
  const editor = await openEditor()
  await editor.type(keys)
  expect(editor.markdown()).toBe(markdown)
  expect(page.getByRole('combobox').elements()).toEqual([])
})

test('a number sign in inline code stays there', async () => {
  const editor = await openEditor('run `make  all`')
  await editor.type('{ArrowLeft>4/}#1')
  expect(editor.markdown()).toBe('run `make #1 all`')
})

test.each(['use `color: #fff` now', 'go to `cd /tmp` first'])(
  'what is typed between backticks becomes code: %s',
  async (words) => {
    const editor = await openEditor()
    await editor.type(words)
    expect(editor.markdown()).toBe(words)
  },
)

test('a new tag has the name that the saved note gives it', async () => {
  const editor = await openEditor()
  await editor.type('#项目（2024{Enter}')
  expect(editor.surface.getByText('#项目', { exact: true }).elements()).toHaveLength(1)
  expect(editor.markdown()).toBe('#项目（2024')
})

test('a tag that is still being typed is saved', async () => {
  const editor = await openEditor()
  await editor.type('For #pro')
  expect(editor.markdown()).toBe('For #pro')
  await editor.type('{Backspace}{Backspace}{Backspace}')
  expect(editor.markdown()).toBe('For #')
})

test.each([
  ['#idea', 'abc #idea def'],
  ['[[^note', 'abc \\[^note def'],
])('%s is saved when the editor unmounts and when typing pauses', async (keys, markdown) => {
  for (const isClosed of [true, false]) {
    const onChange = vi.fn()
    const editor = await openEditor('abc  def', { onChange })
    await editor.type(`{ArrowLeft>4/}${keys.slice(0, -2)}`)
    await expect.poll(() => onChange.mock.calls.length).toBeGreaterThan(0)
    await editor.type(keys.slice(-2))
    if (isClosed) await editor.unmount()
    await expect.poll(() => onChange.mock.lastCall?.[0]).toBe(markdown)
    if (!isClosed) await editor.unmount()
  }
})

test.each([
  ['{Escape}!', 'a #wo!'],
  ['{Backspace}{Backspace}{Backspace}!', 'a !'],
  ['{ArrowRight}!', 'a #wo!'],
])('closed by %s, the input leaves "%s"', async (keys, markdown) => {
  const editor = await openEditor()
  await editor.type(`a #wo${keys}`)
  expect(editor.markdown()).toBe(markdown)
  expect(page.getByRole('combobox').elements()).toEqual([])
})

test.each([
  { content: 'a', written: 'a #wo', leaves: true },
  { content: '- a\n- b', written: '- a\n  - b #wo', leaves: false },
])('after the Escape that closes the tags, Tab makes "$written"', async ({ content, written, leaves }) => {
  const { type, markdown, surface } = await openEditor(content)
  await type(' #wo{Escape}{Tab}')
  expect(markdown()).toBe(written)
  expect(surface.element().contains(document.activeElement)).toBe(!leaves)
})

test('undo and redo in the input lose no text', async () => {
  const editor = await openEditor()
  await editor.type('a #wo{Control>}y{/Control}r')
  expect(editor.markdown()).toBe('a #wor')
  await editor.type('{Control>}z{/Control}')
  expect(editor.markdown()).toBe('a')
  await editor.type('{Control>}y{/Control}!')
  expect(editor.markdown()).toBe('a #wor!')
  await editor.type('{Control>}z{/Control}#{Control>}y{/Control}')
  expect(editor.markdown()).toBe('a #wor!')
})

test.each([
  ['hello{Enter}next{ArrowUp}{Home}# ', '# hello\n\nnext'],
  ['a _soft_ word{Control>}{ArrowLeft>2/}{/Control}#new{Enter}', 'a #new*soft* word'],
  ['a _soft_ word{Control>}{ArrowLeft>2/}{/Control}#new{Escape}', 'a #new*soft* word'],
  ['one two{ArrowLeft>3/}:x{Escape}{Control>}{ArrowLeft}{/Control}#{Backspace}', 'one :xtwo'],
])('%s: undo leads back to the start, and redo to the end', async (keys, markdown) => {
  const editor = await openEditor('first\n\n')
  await editor.type(`{Enter}${keys}`)
  const written = `first\n\n${markdown}`
  for (const _ of [1, 2]) {
    expect(editor.markdown()).toBe(written)
    const steps = editor.editor.history.undos.length
    await editor.type(`{Control>}${'z'.repeat(steps)}{/Control}`)
    expect(editor.markdown()).toBe('first')
    await editor.type(`{Control>}${'y'.repeat(steps)}{/Control}`)
  }
})

test('text deleted at the start of the input can be restored', async () => {
  const editor = await openEditor()
  await editor.type('a #work{Home}{Backspace}b')
  expect(editor.markdown()).toBe('a b')
  await editor.type('{Control>}zz{/Control}')
  expect(editor.markdown()).toBe('a #work')
})

test('a tag is typed on after a look at another window', async () => {
  const editor = await openEditor()
  await editor.type('see #gar')
  // The window loses the focus, and the field is the active element still.
  page
    .getByRole('combobox')
    .element()
    .dispatchEvent(new FocusEvent('focusout', { bubbles: true }))
  await editor.type('den {Backspace}!')
  expect(editor.markdown()).toBe('see #garden!')
})

test.each([
  ['#idea{Tab}!', '#idea!'],
  ['#{Tab}!', '#work!'],
  ['#idea{Shift>}{Tab}{/Shift}!', '#idea!'],
  [':smile{Tab}!', '😄!'],
  [':xqz{Tab}!', ':xqz!'],
  [':{Tab}!', ':!'],
])('Tab chooses what Enter would, and typing goes on in the text: %s', async (keys, markdown) => {
  const editor = await openEditor()
  await editor.type(keys)
  expect(editor.markdown()).toBe(markdown)
  expect(page.getByRole('combobox').elements()).toEqual([])
})

test.each([
  ['{ArrowLeft}{ArrowLeft}{ArrowLeft}!', 'top\n\nx #idea! y'],
  ['{ArrowLeft}{ArrowLeft}{ArrowLeft}{ArrowLeft}, ', 'top\n\nx , #idea y'],
])('the caret moves onto a tag and past it: %s', async (keys, markdown) => {
  const editor = await openEditor('top\n\nx #idea y')
  for (const key of keys.match(/\{\w+\}|./g) ?? []) {
    await editor.type(key)
    // The framework follows a new selection with a delay.
    await new Promise((resolve) => setTimeout(resolve, 150))
  }
  expect(editor.markdown().replace(' !', '!')).toBe(markdown)
})

test.each([
  ['in a task, which cannot be a heading', '[[] ## b', /^- \[ \] \\?## b$/],
  ['in the middle of a line', 'Room # 5', /^Room # 5$/],
  ['behind a tag', '#work{Enter} # 5', /^#work # 5$/],
])('heading marks stay text %s', async (_, keys, markdown) => {
  const editor = await openEditor()
  await editor.type(keys)
  expect(editor.markdown()).toMatch(markdown)
})
