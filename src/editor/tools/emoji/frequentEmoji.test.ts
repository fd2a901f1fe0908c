import { beforeEach, expect, test } from 'vitest'
import { countEmoji, frequentEmoji } from './frequentEmoji.ts'

beforeEach(() => localStorage.clear())

test('the emoji chosen most often come first', () => {
  expect(frequentEmoji()).toHaveLength(13)
  for (const id of ['rocket', 'tada', 'tada', 'tada']) countEmoji(id)
  expect(frequentEmoji().slice(0, 3)).toEqual(['tada', 'rocket', '+1'])
  expect(JSON.parse(localStorage.getItem('emoji:frequent') ?? '')).toMatchObject({ tada: 3, rocket: 2 })
})

test.each(['{', '[1]', 'null'])('an unreadable count, %s, is forgotten', (stored) => {
  localStorage.setItem('emoji:frequent', stored)
  expect(frequentEmoji()[0]).toBe('+1')
  expect(localStorage.getItem('emoji:frequent')).toBeNull()
})
