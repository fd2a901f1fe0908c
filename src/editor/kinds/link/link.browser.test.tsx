import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { openEditor } from '../../testEditor.tsx'

test('while people read, other sites open beside the note', async () => {
  await openEditor('[a site](https://example.com), [a note](/detail?id=1) and [a place](#a)', {
    readOnly: true,
  })
  const targets = page
    .getByRole('link')
    .elements()
    .map((link) => link.getAttribute('target'))
  expect(targets).toEqual(['_blank', null, null])
})

test('a link under the pointer says where it leads, and the card goes with the pointer', async () => {
  await openEditor('Read [the plan](https://example.com/a/long%20path?with=everything) today')
  // The buttons above the text load later, and move the link away from the pointer.
  await expect.element(page.getByRole('button', { name: 'Bold' })).toBeVisible()
  await userEvent.hover(page.getByRole('link', { name: 'the plan' }))
  const address = page.getByText('https://example.com/a/long%20path?with=everything')
  await expect.element(address).toBeVisible()
  await userEvent.hover(page.getByText('today'), { position: { x: 2, y: 2 } })
  await expect.element(address).not.toBeInTheDocument()
})

test('an address that is typed while blocks are inserted above belongs to the words it was meant for', async () => {
  const { editor, markdown, type } = await openEditor('first\n\nsecond [old](https://example.org)')
  const insertAbove = () => editor.tf.insertNodes({ type: 'p', children: [{ text: 'new' }] }, { at: [0] })
  editor.tf.select({ anchor: { path: [1, 0], offset: 0 }, focus: { path: [1, 0], offset: 6 } })
  await type('{Control>}k{/Control}')
  const address = page.getByRole('textbox', { name: 'Paste link' })
  await address.fill('https://a.example')
  insertAbove()
  await type('{Enter}')
  await expect.poll(markdown).toContain('first\n\n[second](https://a.example) [old](https://example.org)')

  editor.tf.select(editor.api.end([2, 3]))
  await page.getByRole('button', { name: 'Edit link' }).click()
  await address.fill('https://b.example')
  insertAbove()
  await type('{Enter}')
  await expect.poll(markdown).toContain('[old](https://b.example)')
})
