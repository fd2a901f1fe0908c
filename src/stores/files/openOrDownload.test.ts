import { afterEach, expect, test, vi } from 'vitest'
import { openOrDownload } from './openOrDownload.ts'

afterEach(() => {
  window.quenzoDesktop = undefined
})

test.each([
  {
    address: '/api/file/a.png',
    link: 'http://localhost:3000/api/file/a.png?download=true&token=session%3Aann',
  },
  { address: 'https://other.example/a?b=1', link: 'https://other.example/a?b=1&download=true' },
])('$address is downloaded from $link', ({ address, link }) => {
  localStorage.setItem('quenzoToken', '{"token":"session:ann"}')
  const clicked = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
  openOrDownload(address)
  expect(clicked.mock.contexts.map(String)).toEqual([link])
})

test("the desktop application opens files with the system's default program", () => {
  const openExternal = vi.fn()
  window.quenzoDesktop = { platform: 'linux', signIn: async () => ({ ok: true }), openExternal }
  openOrDownload('/api/file/a.png')
  expect(openExternal).toHaveBeenCalledExactlyOnceWith('/api/file/a.png')
})
