import { globSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { meaningOf } from './classifyIconName.ts'
import { brandIconIds } from './iconTables.ts'

const source = globSync('src/**/*.{ts,tsx}')
  .filter((file) => !file.includes('.test.'))
  .map((file) => readFileSync(file, 'utf8'))
  .join('\n')

const find = (pattern: RegExp) => new Set([...source.matchAll(pattern)].map(([, found = '']) => found))

test('every icon that the code names is known: otherwise, an "i" is shown in its place', () => {
  const collections = find(/\bicon(?:=|: )['"]([\w-]+):/g)
  const names = find(new RegExp(`['"]((?:${[...collections].join('|')}):[\\w-]+)['"]`, 'g'))
  expect(names.size).toBeGreaterThan(200)
  const unknown = [...names].filter((name) => !brandIconIds.has(name) && !meaningOf(name))
  // These two are drawn before anybody asks for their meaning.
  expect(unknown.sort()).toEqual(['mdi:circle-outline', 'navigation:quenzo'])
})
