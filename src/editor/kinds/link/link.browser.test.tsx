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
