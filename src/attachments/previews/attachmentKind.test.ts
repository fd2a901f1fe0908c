import { expect, test } from 'vitest'
import { attachmentKind } from './attachmentKind.ts'

test.each([
  ['PHOTO.JPG', undefined, 'image'],
  ['drawing', 'image/svg+xml', 'image'],
  ['a.ogg', 'video/ogg', 'video'],
  ['a.ogg', '', 'audio'],
  ['my_recording_1.webm', 'audio/webm', 'audio'],
  ['notes.md', 'text/plain', 'markdown'],
  ['data', 'Application/JSON', 'text'],
  ['.env', null, 'text'],
  ['README', undefined, 'other'],
  ['archive.tar.gz', 'application/gzip', 'other'],
])('%s of type %s is classified as "%s"', (name, mime, kind) => {
  expect(attachmentKind({ name, mime })).toBe(kind)
})
