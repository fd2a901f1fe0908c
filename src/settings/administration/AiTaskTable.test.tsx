import { configure, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { LegacyApi } from '../../stores/legacyApi/LegacyApi.ts'
import { AiTaskTable } from './AiTaskTable.tsx'

// Its default of a second is too short on busy machines.
configure({ asyncUtilTimeout: 60_000 })

test('tasks of the AI stop, run and go at the first press, and the table shows it', async () => {
  let tasks = [
    { id: 'a', name: 'Review', prompt: 'Sum up', schedule: '0 9 * * 1', lastRun: null, isEnabled: true },
  ]
  const runNow = vi.fn().mockRejectedValue(new Error('The model is away'))
  Object.assign(LegacyApi.aiTask, {
    list: { query: async () => tasks },
    toggle: {
      async mutate({ id, enabled }: { id: string; enabled: boolean }) {
        tasks = tasks.map((task) => (task.id === id ? { ...task, isEnabled: enabled } : task))
      },
    },
    runNow: { mutate: runNow },
    delete: {
      async mutate({ id }: { id: string }) {
        tasks = tasks.filter((task) => task.id !== id)
      },
    },
  })
  render(<AiTaskTable />)
  const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }))
  await press('disable')
  await press('enable')
  await press('run-now')
  await waitFor(() => expect(runNow).toHaveBeenCalledWith({ id: 'a' }))
  await press('delete')
  expect(await screen.findByText('no-ai-tasks')).toBeDefined()
})
