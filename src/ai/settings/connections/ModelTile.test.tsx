import { QueryClient } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { fakeProcedures } from '../../../transport/testProcedures.ts'
import { providersOf } from '../../../transport/testProviders.tsx'
import { ModelTile } from './ModelTile.tsx'

test('what another device has set for a model stays when this one switches something else on', async () => {
  const model = { id: 'm', modelKey: 'gpt', name: 'gpt', capabilities: { chat: true }, enabled: true }
  const now = { ...model, capabilities: { chat: true, tools: true } }
  const connection = { id: 'c', name: 'Mine', provider: 'openai', enabled: true, models: [now] }
  const overview = { connections: [connection], bindings: [] }
  const calls = fakeProcedures({ 'aiKey.overview': () => overview, 'aiKey.upsertModel': () => overview })
  render(<ModelTile model={model} connectionId="c" isEditing onEdit={() => {}} />, {
    wrapper: providersOf(new QueryClient()),
  })
  fireEvent.click(screen.getByRole('button', { name: 'ai-capability-vision' }))
  const capabilities = { chat: true, tools: true, vision: true }
  await vi.waitFor(() =>
    expect(calls).toContainEqual(['aiKey.upsertModel', { ...model, connectionId: 'c', capabilities }]),
  )
})
