import { QueryClient } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import { test, vi } from 'vitest'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { SharedConversationPage } from './SharedConversationPage.tsx'

test('a connection that failed does not look like a link that has ended, and can be tried again', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  window.history.replaceState(null, '', '/ai-share/token')
  fakeProcedures({})
  render(<SharedConversationPage />, { wrapper: providersOf(new QueryClient()) })
  const reload = await screen.findByRole('button', { name: 'reload' })
  screen.getByText('check-network-and-retry')
  fakeProcedures({
    'conversation.publicDetail': () => {
      throw new Error('This conversation does not exist.', { cause: 'NOT_FOUND' })
    },
  })
  fireEvent.click(reload)
  await screen.findByText('conversation-not-found')
})
