import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useReloadOnline } from './useReloadOnline.ts'

test('what has failed loads again once the connection is back, and nothing else', () => {
  const reload = vi.fn()
  const { rerender } = renderHook((hasFailed: boolean) => useReloadOnline(hasFailed, reload), {
    initialProps: false,
  })
  const comeBack = () => window.dispatchEvent(new Event('online'))
  comeBack()
  expect(reload).not.toHaveBeenCalled()
  rerender(true)
  comeBack()
  expect(reload).toHaveBeenCalledOnce()
})
