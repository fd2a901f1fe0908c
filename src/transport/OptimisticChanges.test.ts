import { type InfiniteData, InfiniteQueryObserver, QueryClient } from '@tanstack/react-query'
import { expect, test } from 'vitest'
import { OptimisticChanges } from './OptimisticChanges.ts'

const queryKey = ['names']

function startWith(names: string[]) {
  const client = new QueryClient()
  client.setQueryData(queryKey, names)
  return {
    client,
    changes: new OptimisticChanges(client),
    names: () => client.getQueryData<string[]>(queryKey),
    adding: (name: string) => ({
      queries: [{ queryKey }],
      apply: () => void client.setQueryData<string[]>(queryKey, (names) => names && [...names, name]),
    }),
    load: (answer: Promise<string[]>) => client.query({ queryKey, queryFn: () => answer }),
  }
}

test('changes end independently, in any order', async () => {
  const { changes, names, adding } = startWith(['Ann'])
  const [bob, cleo, dan] = await Promise.all(
    ['Bob', 'Cleo', 'Dan'].map((name) => changes.begin(adding(name))),
  )
  if (!bob || !cleo || !dan) throw new Error('Not begun')
  expect(names()).toEqual(['Ann', 'Bob', 'Cleo', 'Dan'])
  changes.finish(bob)
  expect(names()).toEqual(['Ann', 'Cleo', 'Dan'])
  changes.finish(dan, dan.apply)
  expect(names()).toEqual(['Ann', 'Dan', 'Cleo'])
  changes.finish(cleo)
  expect(names()).toEqual(['Ann', 'Dan'])
})

test('a refetched list keeps the pending change until it is rolled back', async () => {
  const { changes, names, adding, load } = startWith(['Ann'])
  const change = await changes.begin(adding('Bob'))
  await load(Promise.resolve(['Ann', 'Eve']))
  expect(names()).toEqual(['Ann', 'Eve', 'Bob'])
  changes.finish(change)
  expect(names()).toEqual(['Ann', 'Eve'])
})

test('a further page does not apply the pending change twice', async () => {
  const { client, changes } = startWith([])
  const pages = new InfiniteQueryObserver(client, {
    queryKey: ['pages'],
    queryFn: ({ pageParam }) => [`Page ${pageParam}`],
    initialPageParam: 1,
    getNextPageParam: (_last, all) => all.length + 1,
  })
  await pages.refetch()
  const change = await changes.begin({
    queries: [{ queryKey: ['pages'] }],
    apply: () =>
      void client.setQueryData<InfiniteData<string[]>>(
        ['pages'],
        (data) => data && { ...data, pages: data.pages.map((names) => ['New', ...names]) },
      ),
  })
  const { data } = await pages.fetchNextPage()
  expect(data?.pages).toEqual([
    ['New', 'Page 1'],
    ['New', 'Page 2'],
  ])
  changes.finish(change)
  expect(client.getQueryData(['pages'])).toMatchObject({ pages: [['Page 1'], ['Page 2']] })
})

test('a change cancels an earlier refetch, but no first load', async () => {
  const { client, changes, names, adding, load } = startWith(['Ann'])
  const reload = load(Promise.resolve(['Eve']))
  await changes.begin(adding('Bob'))
  await reload
  expect(names()).toEqual(['Ann', 'Bob'])

  client.removeQueries({ queryKey })
  const firstLoad = load(Promise.resolve(['Eve']))
  await changes.begin(adding('Cleo'))
  await firstLoad
  expect(names()).toEqual(['Eve', 'Cleo'])
})

test('a cleared cache forgets pending changes', async () => {
  const { client, changes, names, adding, load } = startWith(['Ann'])
  const change = await changes.begin(adding('Bob'))
  client.clear()
  expect(names()).toBeUndefined()
  await load(Promise.resolve(['Eve']))
  await changes.begin(adding('Cleo'))
  changes.finish(change, change.apply)
  expect(names()).toEqual(['Eve', 'Cleo'])
})
