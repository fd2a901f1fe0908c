import { expect, test } from 'vitest'
import { videoOf } from '../editor/kinds/media/embedAddress.ts'
import { playerSources } from './playerSources.ts'

test.each([
  'https://youtu.be/dQw4w9WgXcQ',
  'https://vimeo.com/76979871',
  'https://www.dailymotion.com/video/x7tgad0',
  'https://coub.com/view/1czcdf',
  'https://v.youku.com/v_show/id_XMzQwMjg1NTQwMA==.html',
])('the page may show the player of %s', (address) => {
  const { protocol, host } = new URL(videoOf(address)?.url ?? '')
  const site = host.split('.').slice(1).join('.')
  expect(playerSources.some((source) => [`${protocol}//${host}`, `https://*.${site}`].includes(source))).toBe(
    true,
  )
})
