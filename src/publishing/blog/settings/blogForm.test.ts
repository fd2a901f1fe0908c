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

const complete = {
  username: 'ann',
  title: 'Tea',
  links: [{ label: 'Boats', url: 'https://boats.example' }],
  customDomain: null,
}

test.each([
  ['username', { username: '_ann' }],
  ['title', { title: ' ' }],
  ['linkNames', { links: [...complete.links, { label: '', url: 'https://' }] }],
  ['linkAddresses', { links: [{ label: 'Boats', url: 'https://' }] }],
  ['linkAddresses', { links: [{ label: 'Boats', url: 'javascript:alert(1)' }] }],
  [undefined, { links: [{ label: 'Boats', url: ' boats.example:8080/red ' }] }],
  ['customDomain', { customDomain: 'myblog' }],
  [undefined, { customDomain: 'blog.пример.рф' }],
  [undefined, { customDomain: 'https://Blog.example.com/a' }],
  [undefined, {}],
])('names the field %s before it is sent', (field, changes) => {
  expect(findProblem({ ...complete, ...changes })?.field).toBe(field)
})
