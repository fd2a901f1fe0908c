import { expect, test } from 'vitest'
import { openEditor } from '../../testEditor.tsx'

test('who goes to a heading by the table of contents writes there', async () => {
  const { surface, type, markdown } = await openEditor('<toc />\n\n## One\n\n## Two\n\nend')
  await surface.getByRole('button', { name: 'One' }).click()
  await type(' more')
  expect(markdown()).toContain('## One more\n\n## Two\n\nend')
})
