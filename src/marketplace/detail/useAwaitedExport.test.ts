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
