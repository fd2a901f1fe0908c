import { QueryClient } from '@tanstack/react-query'
import { render, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { AllRequests } from './AllRequests.tsx'

test('a last page whose only request was deleted gives way to the one before', async () => {
  fakeProcedures({ 'featureRequest.list': () => ({ items: [], hasMore: false }) })
  const onFilters = vi.fn()
  render(
    <AllRequests
      filters={{ sort: 'newest', page: 2 }}
      onFilters={onFilters}
      voteWeight={1}
      onOpen={() => {}}
    />,
    { wrapper: providersOf(new QueryClient()) },
  )
  await waitFor(() => expect(onFilters).toHaveBeenCalledWith({ sort: 'newest', page: 1 }))
})
