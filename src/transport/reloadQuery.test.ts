import { QueryClient, QueryObserver } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import { reloadQuery } from './reloadQuery.ts'

test('a list that is still loading shows what was added meanwhile', async () => {
  const client = new QueryClient()
  const stored = ['First']
  const slow = Promise.withResolvers<void>()
  const queryFn = async () => {
    const found = [...stored]
    if (found.length === 1) await slow.promise
    return found
  }
  const list = new QueryObserver(client, { queryKey: ['list'], queryFn })
  const close = list.subscribe(() => {})
  stored.push('Second')
  const reloaded = reloadQuery(client, ['list'])
  slow.resolve()
  await reloaded
  expect(list.getCurrentResult().data).toEqual(stored)
  close()
})
