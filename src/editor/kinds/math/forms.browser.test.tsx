import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { MarkdownEditor } from '../../MarkdownEditor.tsx'
import { EditorOverlay } from '../../surface/overlay/EditorOverlay.tsx'
import { openEditor } from '../../testEditor.tsx'

const form = page.getByRole('textbox', { name: 'TeX' })

test('a new block formula opens its form, and Escape keeps the typed text', async () => {
  const editor = await openEditor()
  await editor.type('$$')
  await editor.type('{Enter}')
  await expect.element(form).toHaveFocus()
  await editor.type('x^2{Shift>}{Enter}{/Shift}+ 1{Escape}')
  await expect.element(form).not.toBeInTheDocument()
  expect(editor.markdown()).toBe('$$\nx^2\n+ 1\n$$')
})

test('fast typing around a block formula loses no letter', async () => {
  const editor = await openEditor()
  await editor.type('$$')
  await editor.type('{Enter}\\frac{Enter}lost words')
  expect(editor.markdown()).toBe('$$\n\\frac\n$$\n\nlost words')
  await editor.type('{Control>}zzzzzzzzzz{/Control}')
  expect(editor.markdown()).toBe('')
  await editor.type('{Control>}yyyyyyyyyy{/Control}')
  expect(editor.markdown()).toBe('$$\n\\frac\n$$\n\nlost words')
})

test('text typed on a selected image is inserted after it', async () => {
  const editor = await openEditor('![a](/b)\n\nnext')
  await page.getByRole('img').click()
  await editor.type('{Escape}')
  await expect.element(page.getByRole('button', { name: 'Zoom in' })).not.toBeInTheDocument()
  await editor.type('new')
  expect(editor.markdown()).toBe('<img src="/b" alt="a" width="72%" />\n\nnew\n\nnext')
})

test('the caret on an inline formula opens its form, and Escape discards the changes', async () => {
  const editor = await openEditor('so $x^2$')
  await editor.type('{ArrowLeft}')
  await expect.element(form).toHaveValue('x^2')
  await expect.element(form).toHaveFocus()
  await editor.type('y{Enter}!')
  expect(editor.markdown()).toBe('so $y$!')
  await editor.type('{ArrowLeft>2/}')
  await expect.element(form).toHaveFocus()
  await editor.type('z{Escape}?')
  expect(editor.markdown()).toBe('so $y$?!')
})

test('undo takes back what was changed in a formula, and leaves its form closed', async () => {
  const editor = await openEditor('so $x^2$')
  await editor.type('{ArrowLeft}')
  await expect.element(form).toHaveFocus()
  await editor.type('yz{Enter}')
  await editor.type('{Control>}z{/Control}')
  await editor.type('!')
  expect(editor.markdown()).toBe('so $x^2$!')
})

test('undo after a formula keeps the words from before', async () => {
  const editor = await openEditor('so $x^2$')
  await editor.type(' it is{ArrowLeft>7/}')
  await expect.element(form).toHaveFocus()
  await editor.type('yz{Enter}{Control>}z{/Control}')
  expect(editor.markdown()).toBe('so $x^2$ it is')
})

test('edits and removes the link at the caret', async () => {
  const editor = await openEditor('see [docs](https://example.com/a) now')
  await page.getByRole('link', { name: 'docs' }).click()
  await expect
    .element(page.getByRole('link', { name: 'Open link in a new tab' }))
    .toHaveAttribute('href', 'https://example.com/a')
  await page.getByRole('button', { name: 'Edit link' }).click()
  const address = page.getByPlaceholder('Paste link')
  for (const refused of ['javascript:alert(1)', '/a b']) {
    await userEvent.fill(address, refused)
    await editor.type('{Enter}')
    await expect.element(address).toBeVisible()
  }
  await userEvent.fill(address, 'https://example.com/b')
  await userEvent.fill(page.getByPlaceholder('Text to display'), 'help')
  await editor.type('{Enter}')
  expect(editor.markdown()).toBe('see [help](https://example.com/b) now')
  await page.getByRole('button', { name: 'Unlink' }).click()
  expect(editor.markdown()).toBe('see help now')
})

test('chooses the language of a code block, which is highlighted, and typing goes on in it', async () => {
  const editor = await openEditor('```\nfn main() {}\n```')
  await page.getByRole('combobox', { name: 'Language' }).click()
  await userEvent.fill(page.getByPlaceholder('Search language...'), 'rus')
  await page.getByRole('option', { name: 'Rust' }).click()
  await editor.type('{Enter}x')
  expect(editor.markdown()).toBe('```rust\nfn main() {}\nx\n```')
  await expect.poll(() => document.querySelector('.hljs-keyword')?.textContent).toBe('fn')
})

test.for(['normally', 'while timers are delayed'])(
  'a link is edited and removed by keyboard, %s',
  async (when) => {
    if (when !== 'normally') vi.useFakeTimers({ toFake: ['setTimeout'] })
    onTestFinished(() => void vi.useRealTimers())
    const editor = await openEditor('see [docs](https://example.com/a)')
    await editor.type('{ArrowLeft}{Alt>}{F10}{/Alt}')
    await expect.element(page.getByRole('button', { name: 'Edit link' })).toHaveFocus()
    await editor.type('{Enter}')
    await expect.element(page.getByPlaceholder('Paste link')).toHaveFocus()
    await editor.type('{Escape}{Alt>}{F10}{/Alt}{Tab}')
    await expect.element(page.getByRole('link', { name: 'Open link in a new tab' })).toHaveFocus()
    await editor.type('{Escape}{Alt>}{F10}{/Alt}{Tab}{Tab}{Enter}!')
    expect(editor.markdown()).toBe('see doc!s')
  },
)

test('Enter opens the form of a block formula', async () => {
  const editor = await openEditor('$$\nx\n$$\n\nabc')
  await editor.type('{ArrowLeft>3/}{ArrowUp}{Enter}')
  await expect.element(form).toHaveFocus()
})

test('a click toggles the form of a block formula', async () => {
  await openEditor('$$\nx\n$$\n\nabc')
  const formula = page.getByRole('textbox', { name: 'Note' }).getByRole('button')
  await formula.click()
  await expect.element(form).toHaveFocus()
  await formula.click({ delay: 50 })
  await expect.element(form).not.toBeInTheDocument()
  await formula.click()
  await expect.element(form).toHaveFocus()
})

test('an inline formula opens again after a click outside, and Escape discards from anywhere in its form', async () => {
  const editor = await openEditor('so $x$')
  await render(<p style={{ marginTop: 100 }}>outside</p>)
  await expect.poll(() => document.querySelector('.katex')).not.toBeNull()
  await editor.type('{ArrowLeft}')
  await expect.element(form).toHaveFocus()
  await page.getByText('outside').click()
  await expect.element(form).not.toBeInTheDocument()
  await page.getByText('x', { exact: true }).last().click()
  await expect.element(form).toHaveFocus()
  await editor.type('y{Tab}')
  await expect.element(page.getByRole('button', { name: /^Done/ })).toHaveFocus()
  await editor.type('{Escape}!')
  expect(editor.markdown()).toBe('so $x$!')
})

test('the text of a link can be changed even if its address is no valid input', async () => {
  const editor = await openEditor('see [docs](docs/x.md)')
  await editor.type('{ArrowLeft}')
  await page.getByRole('button', { name: 'Edit link' }).click()
  await userEvent.fill(page.getByPlaceholder('Text to display'), 'help')
  await editor.type('{Enter}')
  expect(editor.markdown()).toBe('see [help](docs/x.md)')
})

test.each([
  ['in the text', ''],
  ['on its buttons', '{Alt>}{F10}{/Alt}'],
])('Escape %s closes the toolbar of a link, but not the editor', async (_, keys) => {
  const onDismiss = vi.fn()
  await render(
    <EditorOverlay active onDismiss={onDismiss}>
      <MarkdownEditor variant="note" documentId="test" content="see [docs](https://example.com)" />
    </EditorOverlay>,
  )
  await page.getByRole('link', { name: 'docs' }).click()
  await expect.element(page.getByRole('toolbar', { name: 'Link' })).toBeVisible()
  await userEvent.keyboard(`${keys}{Escape}`)
  await expect.element(page.getByRole('toolbar', { name: 'Link' })).not.toBeInTheDocument()
  expect(onDismiss).not.toHaveBeenCalled()
  await userEvent.keyboard('{Escape}')
  expect(onDismiss).toHaveBeenCalledOnce()
})
