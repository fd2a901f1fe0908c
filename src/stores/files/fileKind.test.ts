import { expect, test } from 'vitest'
import { getFileExtension, getFileType } from './fileKind.ts'

test.each([
  ['image/png', 'x.mp3', 'image'],
  ['', 'clip.OGG', 'video'],
  ['application/octet-stream', 'song.wav', 'audio'],
  ['application/octet-stream', 'README', 'other'],
  ['', 'page.html', 'other'],
])('"%s" %s is of the kind "%s"', (mime, name, kind) => {
  expect(getFileType(mime, name)).toBe(kind)
})

test.each([
  ['report.tar.gz', 'gz'],
  ['.env', 'env'],
  ['notes', null],
  ['file.', null],
])('%s ends in %s', (name, extension) => {
  expect(getFileExtension(name)).toBe(extension)
})
