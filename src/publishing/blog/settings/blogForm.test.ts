import { expect, test } from 'vitest'
import { findProblem, toHostName } from './blogForm.ts'

test.each([
  ['https://Blog.Example.com/a/b', 'blog.example.com'],
  ['example', 'example'],
  ['http://', null],
  ['', null],
])('%j is the domain %j', (typed, host) => {
  expect(toHostName(typed)).toBe(host)
})

const complete = { username: 'ann', title: 'Tea', links: [{ label: 'Boats', url: 'https://boats.example' }] }

test.each([
  ['username', { username: '_ann' }],
  ['title', { title: ' ' }],
  ['links', { links: [...complete.links, { label: '', url: 'https://' }] }],
  [undefined, {}],
])('names the field %s before it is sent', (field, changes) => {
  expect(findProblem({ ...complete, ...changes })?.field).toBe(field)
})
