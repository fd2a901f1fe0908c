import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openEditor } from '../../testEditor.tsx'

const options = () =>
  page
    .getByRole('option')
    .elements()
    .map(({ textContent }) => textContent)

test.each([
  ['/head{Enter}Title', '# Title'],
  ['Text /2{Enter}Below', 'Text\n\n## Below'],
  ['/ul{Enter}one{Enter}two', '- one\n- two'],
  ['/task{Enter}do', '- [ ] do'],
  ['/`{Enter}code', '```\ncode\n```'],
  ['/callout{Enter}note', '<callout icon="💡">\n\nnote\n\n</callout>'],
  ['/>{Enter}said', '> said'],
  ['/inline eq{Enter}x^2{Enter} done', '$x^2$ done'],
  ['/equation{Enter}x^2{Enter}', '$$\nx^2\n$$'],
  ['See /fn{Enter}why', 'See [^1]\n\n[^1]: why'],
  ['this and / or that{Enter}next', 'this and / or that\n\nnext'],
  ['/usr/bin{Enter}next', '/usr/bin\n\nnext'],
  ['a/b', 'a/b'],
])('%s', async (keys, markdown) => {
  const editor = await openEditor()
  await editor.type(keys)
  expect(editor.markdown()).toBe(markdown)
})

test('lists a group by its name, and only what a table cell can store', async () => {
  const editor = await openEditor()
  await editor.type('/basic')
  await expect.poll(options).toHaveLength(12)
  await editor.type('{Escape}{Enter}/table{Enter}/')
  await expect.poll(options).toEqual(['Date', 'Footnote', 'Inline Equation'])
})
