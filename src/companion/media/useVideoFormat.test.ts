import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'

test('Safari plays the films of a host of their own as MP4', async () => {
  vi.stubEnv('VITE_COMPANION_MEDIA_HOST', 'https://media.example')
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('AppleWebKit/605.1.15 Version/18.4 Safari/605.1.15')
  const { useVideoFormat } = await import('./useVideoFormat.ts')
  expect(renderHook(() => useVideoFormat(true)).result.current).toBe('mp4')
})
