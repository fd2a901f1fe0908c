import { expect, test } from 'vitest'
import { toHostName } from './blogForm.ts'

test.each([
  ['https://Blog.Example.com/a/b', 'blog.example.com'],
  ['example', 'example'],
  ['http://', null],
  ['', null],
])('%j is the domain %j', (typed, host) => {
  expect(toHostName(typed)).toBe(host)
})
