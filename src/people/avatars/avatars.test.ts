import { readdirSync, statSync } from 'node:fs'
import { describe, expect, test } from 'vitest'
import { avatarKeys } from '../../contracts/accounts/avatarKeys.ts'
import { avatarUrl } from './avatarUrl.ts'
import { pickDefaultAvatar, resolveDefaultAvatarPath } from './defaultAvatars.ts'
import { defaultAvatarName, searchDefaultAvatars } from './findAvatars.ts'

test('every animal has its picture, and all of them together stay small', () => {
  const folder = 'public/default-avatars'
  const files = readdirSync(folder)
  expect(files.sort()).toEqual(avatarKeys.map((key) => `${key}.webp`).sort())
  const size = files.reduce((sum, file) => sum + statSync(`${folder}/${file}`).size, 0)
  expect(size).toBeLessThan(1024 ** 2)
})

test('who has no picture gets the same animal everywhere', () => {
  expect(pickDefaultAvatar('a')).toBe(`/default-avatars/${avatarKeys[70]}.webp`)
  expect(pickDefaultAvatar('')).toBe(`/default-avatars/${avatarKeys[2_166_136_261 % 170]}.webp`)
})

test.each([
  ['/default-avatars/cat.webp', '/default-avatars/cat.webp'],
  ['/default-avatars/Cat.webp', undefined],
  ['/default-avatars/cat.png', undefined],
  ['/default-avatars/unicorn.webp', undefined],
  ['/default-avatars/cat.webp?size=2', undefined],
])('the stored path %s leads to %s', (path, address) => {
  expect(resolveDefaultAvatarPath(path)).toBe(address)
})

test.each([
  ['', '/fallback.png'],
  ['HTTPS://example.com/ann.png', 'HTTPS://example.com/ann.png'],
  ['data:image/png;base64,AA', 'data:image/png;base64,AA'],
  ['/default-avatars/owl.webp', '/default-avatars/owl.webp'],
  ['/api/file/ann.png', 'http://localhost:3000/api/file/ann.png?token=session%3Aann'],
  ['/api/file/ann.png?size=2', 'http://localhost:3000/api/file/ann.png?size=2&token=session%3Aann'],
  ['//example.com/ann.png', 'http://example.com/ann.png'],
])('the picture %s comes from %s', (image, address) => {
  expect(avatarUrl(image, 'session:ann', '/fallback.png')).toBe(address)
})

describe('the choice of an animal', () => {
  test('knows its names', () => {
    expect(defaultAvatarName('guinea-pig')).toBe('Guinea Pig')
    expect(defaultAvatarName('bird-of-paradise', 'en')).toBe('Bird Of Paradise')
    expect(defaultAvatarName('guinea-pig', 'zh-TW')).toBe('豚鼠')
  })

  test.each([
    [' PANDA ', ['panda', 'red-panda']],
    ['hippo', ['hippopotamus']],
    ['of par', ['bird-of-paradise']],
    ['猫头', ['owl']],
    ['dragon ', ['dragonfly']],
  ])('finds "%s"', (words, found) => {
    expect(searchDefaultAvatars(words)).toEqual(found)
  })

  test('offers all of them before anything is typed', () => {
    expect(searchDefaultAvatars(' ')).toHaveLength(170)
  })
})
