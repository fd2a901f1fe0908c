import { expect, test } from 'vitest'
import { parseEmbed, typeAt } from './embedAddress.ts'
import { resizedWidth } from './resizedWidth.ts'
import { nextStep, panned, parseScale, previousStep } from './zoom.ts'

const drag = { side: 'right', from: 100, width: 300, maximum: 600 } as const

test.each([
  ['a centred picture grows on both sides', drag, 120, 340],
  ['one at the left on one', { ...drag, align: 'left' }, 120, 320],
  ['the left handle grows to the left', { ...drag, side: 'left' as const, align: 'right' }, 80, 320],
  ['not beyond the text', drag, 900, 600],
  ['not below what can be seen', drag, -900, 92],
])('resizing: %s', (_, given, pointer, width) => expect(resizedWidth(given, pointer)).toBe(width))

test('a picture is zoomed in steps, or to a percentage', () => {
  expect([0.5, 0.75, 1, 2].map(nextStep)).toEqual([1, 1, 1.5, 2])
  expect([0.5, 0.75, 1.5, 2].map(previousStep)).toEqual([0.5, 0.5, 1, 1.5])
  expect(['75', '%30', '250', 'x'].map(parseScale)).toEqual([0.75, 0.5, 2, undefined])
})

test('an enlarged picture can be moved until its edge is in the middle', () => {
  expect([panned(10, 300, 900, 800), panned(150, 300, 900, 800), panned(-10, -500, 405, 800)]).toEqual([
    10, 0, 0,
  ])
})

test.each([
  ['https://youtu.be/dQw4w9WgXcQ', 'https://www.youtube.com/embed/dQw4w9WgXcQ', 'youtube'],
  [
    '<iframe src="https://player.vimeo.com/video/76979871" width="9">',
    'https://player.vimeo.com/video/76979871',
    'vimeo',
  ],
  [
    '<blockquote><a href="https://twitter.com/a/status/12">x</a>',
    'https://twitter.com/a/status/12',
    'twitter',
  ],
  ['https://example.com/a.png', 'https://example.com/a.png', undefined],
  ['example.com/a.png', 'https://example.com/a.png', undefined],
])('finds the page in %s', (text, url, provider) => expect(parseEmbed(text)).toMatchObject({ url, provider }))

test.each([
  ['img', 'https://youtu.be/dQw4w9WgXcQ', 'media_embed'],
  ['media_embed', 'https://example.com/a.PNG?size=2', 'img'],
  ['media_embed', 'https://example.com/a.mp4', 'video'],
  ['media_embed', 'https://example.com/page', 'media_embed'],
  ['img', 'https://example.com/photo', 'img'],
  ['img', 'https://example.com/a.mp4', 'video'],
  ['video', 'https://example.com/a.png', 'img'],
  ['media_embed', '/api/file/a1.png', 'img'],
  ['img', '/api/file/a1', 'img'],
  ['media_embed', '/api/file/a1.html', 'file'],
] as const)('a medium of the kind %s with the address %s is of the kind %s', (before, address, type) => {
  const embed = parseEmbed(address)
  expect(embed && typeAt(embed, before)).toBe(type)
})

test.each([
  'javascript:alert(1)',
  'words',
  '<iframe src="javascript:alert(1)">',
  '/api/auth/sign-out',
  '/api/file/../auth/sign-out',
  '/api/file/%2e%2e',
])('refuses %s', (text) => expect(parseEmbed(text)).toBeUndefined())
