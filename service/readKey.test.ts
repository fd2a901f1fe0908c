import { mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { readKey } from './readKey.ts'

test('a key stays the one of the first start, and an empty one signs nothing', () => {
  const folder = mkdtempSync(join(tmpdir(), 'quenzo-key-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const read = (created: string) => readKey(folder, 'a-key', created.repeat(32)).toString()
  expect([read('a'), read('b')]).toEqual(['a'.repeat(32), 'a'.repeat(32)])
  expect(readdirSync(folder)).toEqual(['a-key'])
  writeFileSync(join(folder, 'a-key'), '')
  expect(() => read('c')).toThrow('is damaged')
})
