import { expect, test, vi } from 'vitest'
import { downloadAttachment, fileBaseName, fileExtension, withEnding } from './attachmentFile.ts'

test.each([
  ['archive.tar.GZ', 'archive.tar', 'gz'],
  ['README', 'README', ''],
  ['.env', '', 'env'],
  ['Letter of 12.3.1987', 'Letter of 12.3.1987', ''],
  ['Dinner with Dr. Lee', 'Dinner with Dr. Lee', ''],
])('%s is called "%s" and ends in "%s"', (name, base, extension) => {
  expect([fileBaseName(name), fileExtension(name)]).toEqual([base, extension])
})

test.each([
  ['scan.JPG', 'invoice', 'invoice.JPG'],
  ['scan.jpg', 'invoice 12.3.1987', 'invoice 12.3.1987.jpg'],
  ['scan.jpg', 'Letter to Mr.Smith', 'Letter to Mr.Smith.jpg'],
  ['scan.jpg', 'invoice.png', 'invoice.png'],
  ['IMG.Jpg', 'Holiday', 'Holiday.Jpg'],
  ['IMG.Jpg', 'Holiday.Jpg', 'Holiday.Jpg'],
  ['README', 'notes', 'notes'],
])('%s renamed to "%s" is called "%s"', (before, typed, after) => {
  expect(withEnding(typed, before)).toBe(after)
})

test('a download keeps the name of the file, and leaves no link behind', () => {
  const clicked = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
  downloadAttachment({ name: '100% "<b>.txt', path: '/api/file/a.txt' })
  expect(clicked.mock.contexts).toMatchObject([{ download: '100% "<b>.txt', rel: 'noopener noreferrer' }])
  expect(String(clicked.mock.contexts[0])).toMatch(/\/api\/file\/a\.txt\?download=true$/)
  expect(document.querySelector('a')).toBeNull()
})
