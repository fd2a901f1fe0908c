import { onlineManager, QueryObserver } from '@tanstack/react-query'
import { expect, onTestFinished, test, vi } from 'vitest'
import { queryClient } from './queryClient.ts'

test('without a connection a query fails at once, and it loads when the connection is back', async () => {
  queryClient.mount()
  onTestFinished(() => {
    queryClient.unmount()
    onlineManager.setOnline(true)
  })
  onlineManager.setOnline(false)
  const list = new QueryObserver(queryClient, {
    queryKey: ['list'],
    queryFn: async () => {
      if (!onlineManager.isOnline()) throw new Error('No connection')
      return 'notes'
    },
  })
  onTestFinished(list.subscribe(() => {}))
  await vi.waitFor(() => expect(list.getCurrentResult().isError).toBe(true))
  onlineManager.setOnline(true)
  await vi.waitFor(() => expect(list.getCurrentResult().data).toBe('notes'))
})
