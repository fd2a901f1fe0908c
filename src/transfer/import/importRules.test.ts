import { expect, test } from 'vitest'
import { classifyImportError } from './importRules.ts'
import { importAcceptList, matchImportFormat } from './importSources.ts'

test.each([
  ['OBSIDIAN', 'Notes.ZIP', '.zip'],
  ['OBSIDIAN', 'zip', '.zip'],
  ['OBSIDIAN', 'notes', undefined],
  ['QUENZO', 'notes.zip.exe', undefined],
] as const)('a file for %s named %s has the format %s', (source, name, extension) => {
  expect(matchImportFormat(source, name)?.extension).toBe(extension)
})

test('a picker offers every format of a program', () => {
  expect(importAcceptList('EVERNOTE')).toBe('.enex,application/xml,.zip,application/zip')
})

test.each([
  ['UPLOAD_PART_FAILED_500', 'import-upload-error'],
  ['TypeError: failed to fetch', 'import-upload-error'],
  ['SCAN_FAILED_PASSWORD', 'import-scan-error'],
  ['INVALID_ARCHIVE', 'import-operation-error'],
])('%s reads as %s', (error, key) => {
  expect(classifyImportError(error)).toBe(key)
})
