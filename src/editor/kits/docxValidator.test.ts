import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import validator from './docxValidator.ts'

// A newer plugin that needs another check would fail only in the built client, at somebody's paste.
test('has every check that the plugin for word processors calls', () => {
  const plugin = readFileSync('node_modules/@platejs/docx/dist/index.js', 'utf8')
  const called = Array.from(plugin.matchAll(/\bvalidator\.(\w+)/g), ([, name]) => name)
  expect(new Set(called)).toEqual(new Set(Object.keys(validator)))
  expect(validator.isURL('https://example.com/a.png', { require_protocol: true })).toBe(true)
})
