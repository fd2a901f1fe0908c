import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import validator from './docxValidator.ts'

// If an update of the plugin used another check, only pasting in the production build would fail.
test('has every check that the word processor plugin calls', () => {
  const plugin = readFileSync('node_modules/@platejs/docx/dist/index.js', 'utf8')
  const called = Array.from(plugin.matchAll(/\bvalidator\.(\w+)/g), ([, name]) => name)
  expect(new Set(called)).toEqual(new Set(Object.keys(validator)))
  expect(validator.isURL('https://example.com/a.png', { require_protocol: true })).toBe(true)
})
