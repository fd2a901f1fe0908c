import { fireEvent, render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ImageThumbnail } from './ImageThumbnail.tsx'

const origin = window.location.origin

test.each([
  ['/api/file/a.png', [`${origin}/api/file/a.png?thumbnail=true`, `${origin}/api/file/a.png`]],
  ['/api/file/a.png?v=2', [`${origin}/api/file/a.png?v=2&thumbnail=true`, `${origin}/api/file/a.png?v=2`]],
  ['blob:x', ['blob:x']],
])('%s falls back to the next source on errors', (src, sources) => {
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      observe() {}
      disconnect() {}
    },
  )
  const { container, rerender } = render(<ImageThumbnail src={src} />)
  const image = container.querySelector('img')
  if (!image) throw new Error('No image')
  for (const source of [...sources, '/image-fallback.svg', '/image-fallback.svg']) {
    expect(image.getAttribute('src')).toBe(source)
    fireEvent.error(image)
  }
  rerender(<ImageThumbnail src="blob:next" />)
  expect(image.getAttribute('src')).toBe('blob:next')
})
