import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { queryClient } from '../../transport/queryClient.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { awaitExport, useAwaitedExport } from './useAwaitedExport.ts'

test('a long file that may have arrived is offered, and nothing is said once the service has it no more', async () => {
  const toast = RootStore.Get(ToastPlugin)
  const offer = vi.spyOn(toast, 'success').mockReturnValue('')
  const complain = vi.spyOn(toast, 'error').mockReturnValue()
  const download = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockReturnValue()
  const returnLater = (answer: () => object) => {
    fakeProcedures({ 'appInstallation.uninstall': answer })
    renderHook(() => useAwaitedExport('a.b', true), { wrapper: providersOf(queryClient) })
  }
  awaitExport('a.b', 'one')
  returnLater(() => ({ exportFile: '/export' }))
  await vi.waitFor(() => expect(offer).toHaveBeenCalled())
  expect(download).not.toHaveBeenCalled()
  returnLater(() => {
    throw new Error('This App is not installed.', { cause: 'NOT_FOUND' })
  })
  await vi.waitFor(() => expect(deviceStorage.keys().join()).not.toContain('a.b'))
  expect(complain).not.toHaveBeenCalled()
})

test('the data of an App that was installed and removed once more is still awaited', async () => {
  const ask = vi.fn(() => {
    throw new Error('This App is not installed.', { cause: 'NOT_FOUND' })
  })
  fakeProcedures({ 'appInstallation.uninstall': ask })
  awaitExport('c.d', 'first')
  const { rerender } = renderHook(({ isGone }) => useAwaitedExport('c.d', isGone), {
    wrapper: providersOf(queryClient),
    initialProps: { isGone: false },
  })
  awaitExport('c.d', 'second')
  rerender({ isGone: true })
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(ask).not.toHaveBeenCalled()
  expect(deviceStorage.keys().join()).toContain('c.d')
})
