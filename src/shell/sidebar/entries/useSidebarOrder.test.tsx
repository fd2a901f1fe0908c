import { QueryClient } from '@tanstack/react-query'
import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { BaseStore } from '../../../stores/frame/BaseStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { fakeProcedures } from '../../../transport/testProcedures.ts'
import { providersOf } from '../../../transport/testProviders.tsx'
import { useSidebarOrder } from './useSidebarOrder.ts'

const hostKeys = ['host:quenzo', 'host:notes', 'host:trash']
const saved = { order: ['host:trash', 'app:a:1', 'host:notes', 'host:quenzo'], collapsed: ['app:a:1'] }
const app = { key: 'a1', appId: 'a', contributionId: '1', collapsed: true }
const refuse = () => {
  throw new Error('Not now')
}

function openSidebar(answers: Parameters<typeof fakeProcedures>[0], isReady = true) {
  let layout: unknown = saved
  const calls = fakeProcedures({
    'appContribution.list': () => [app],
    'appContribution.preference': () => layout,
    'appContribution.setPreference': (input: unknown) => {
      layout = input
      return null
    },
    ...answers,
  })
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const { result, rerender } = renderHook(
    (props) => useSidebarOrder({ hostKeys, developmentKeys: [], ...props }),
    { wrapper: providersOf(client), initialProps: { isReady } },
  )
  return {
    keys: () => result.current.order,
    move: (move: Parameters<typeof result.current.move>[0]) => act(() => result.current.move(move)),
    collapse: (key: string, isCollapsed: boolean) => act(() => result.current.collapse?.(key, isCollapsed)),
    startAsking: () => rerender({ isReady: true }),
    isSettled: () => client.isFetching() === 0 && client.isMutating() === 0,
    sent: () => calls.filter(([name]) => name === 'appContribution.setPreference').map(([, input]) => input),
  }
}

const trashBeforeQuenzo = { key: 'host:trash', beside: 'host:quenzo', side: 'before' } as const

// A late answer would change the order of the next test.
afterEach(cleanup)
beforeEach(() => {
  const base = RootStore.Get(BaseStore)
  base.resetSidebarCustomization()
  base.rememberedSidebar.clear()
})

test('a move from before the answer changes the order that the service has', async () => {
  const sidebar = openSidebar({}, false)
  sidebar.move(trashBeforeQuenzo)
  expect(sidebar.keys()).toEqual(['host:trash', 'host:quenzo', 'host:notes'])

  sidebar.startAsking()
  await waitFor(() => expect(sidebar.sent()).toHaveLength(1))
  const order = ['host:notes', 'app:a:1', 'host:trash', 'host:quenzo']
  expect(sidebar.sent()).toEqual([{ target: 'web', surface: 'sidebar', order, collapsed: ['app:a:1'] }])
  expect(sidebar.keys()).toEqual(['host:notes', 'host:trash', 'host:quenzo'])
  expect(RootStore.Get(BaseStore).sidebarOrder.value.slice(0, 3)).toEqual(['notes', 'trash', 'quenzo'])
})

test.each(['appContribution.list', 'appContribution.preference'])(
  'nothing is sent while %s has no answer',
  async (procedure) => {
    const sidebar = openSidebar({ [procedure]: refuse })
    sidebar.move(trashBeforeQuenzo)
    await waitFor(() => expect(sidebar.isSettled()).toBe(true))
    expect(sidebar.sent()).toEqual([])
    expect(sidebar.keys()).toEqual(['host:trash', 'host:quenzo', 'host:notes'])
  },
)

test('an order that the service refuses gives way to the one that it has', async () => {
  const answer = Promise.withResolvers<null>()
  const sidebar = openSidebar({ 'appContribution.setPreference': () => answer.promise })
  await waitFor(() => expect(sidebar.keys()).toEqual(['host:trash', 'host:notes', 'host:quenzo']))
  sidebar.move(trashBeforeQuenzo)
  await waitFor(() => expect(sidebar.keys()).toEqual(['host:notes', 'host:trash', 'host:quenzo']))
  answer.reject(new Error('Not now'))
  await waitFor(() => expect(sidebar.keys()).toEqual(['host:trash', 'host:notes', 'host:quenzo']))
})

test('an App is moved to the App Center and back to its place, which the device remembers', async () => {
  const sidebar = openSidebar({})
  const shown = ['host:trash', 'app:a:1', 'host:notes', 'host:quenzo']
  await waitFor(() => expect(sidebar.keys()).toEqual(['host:trash', 'host:notes', 'host:quenzo']))
  sidebar.collapse('app:a:1', false)
  await waitFor(() => expect(sidebar.keys()).toEqual(shown))
  await waitFor(() => expect(sidebar.sent()).toMatchObject([{ order: saved.order, collapsed: [] }]))
  const { rememberedSidebar } = RootStore.Get(BaseStore)
  const known = { ...app, installationId: 'a', releaseId: 'a', target: 'web' as const, title: 'Beans' }
  rememberedSidebar.save({ ...rememberedSidebar.value, apps: { 'app:a:1': known } })

  // The next visit, before the service has answered.
  cleanup()
  expect(openSidebar({}, false).keys()).toEqual(shown)
})

test('a page that is switched on takes its own place among those that nobody has moved', () => {
  const { rememberedSidebar } = RootStore.Get(BaseStore)
  rememberedSidebar.save({ ...rememberedSidebar.value, order: ['host:quenzo', 'host:trash'] })
  expect(openSidebar({}, false).keys()).toEqual(hostKeys)
})
