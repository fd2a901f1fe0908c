import { expect, test } from 'vitest'
import { clipboardImageFiles } from './chatImages.ts'

test.each([
  ['a copied picture', '<img src="shot.png">', 1],
  ['cells of a spreadsheet, with a picture of them', '<table><tr><td>1</td></tr></table>', 0],
])('%s', (_, html, pictures) => {
  const clipboard = new DataTransfer()
  clipboard.items.add(new File(['x'], 'shot.png', { type: 'image/png' }))
  clipboard.setData('text/html', html)
  expect(clipboardImageFiles(clipboard)).toHaveLength(pictures)
})
