import { QueryClient } from '@tanstack/react-query'
import { render, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { manifestFields } from '../contracts/apps/manifest/manifestFields.ts'
import { testManifest } from '../contracts/apps/manifest/testManifest.ts'
import { ApiProvider, createApiClient, useApi } from '../transport/api.tsx'
import { buildTargetConsent, lacksDomain } from './consent/buildTargetConsent.ts'
import { detailActionFor } from './detail/detailActionFor.ts'
import { MarkdownDescription } from './detail/MarkdownDescription.tsx'
import { insertMarketplaceComment } from './insertMarketplaceComment.ts'
import { stageAllUpdates } from './list/stageAllUpdates.ts'
import { commentsInput } from './marketplaceQueries.ts'
import { MarketplaceStatsLine } from './widgets/MarketplaceStatsLine.tsx'

const installation = (
  state: 'ENABLED' | 'FUSED' | 'SUSPENDED' | 'PENDING_RECONSENT' | 'UNINSTALLED' | 'REVOKED',
) => ({
  appId: 'a.b',
  installationId: 'one',
  state,
  activeReleaseId: 'old',
  activeVersion: '1.0.0',
  pendingReleaseId: '',
})

test.each([
  ['SUSPENDED', 'new', 'unavailable'],
  ['REVOKED', 'old', 'unavailable'],
  ['FUSED', 'new', 'update'],
  ['PENDING_RECONSENT', 'old', 'manage'],
  ['ENABLED', 'new', 'update'],
  ['UNINSTALLED', 'new', 'reinstall'],
] as const)('with a %s App, and "%s" listed, people can: %s', (state, listed, action) => {
  expect(detailActionFor(installation(state), listed, true)).toBe(action)
  expect(detailActionFor(installation(state), listed, false)).toBe('unavailable')
})

test('Apps are updated one after the other, whatever becomes of each', async () => {
  const answers = [false, true, undefined]
  const seen: string[] = []
  const updates = answers.map((_, index) => ({ installationId: String(index), releaseId: 'new' }))
  const counts = await stageAllUpdates(
    updates,
    async ({ installationId }) => {
      const requiresConfirmation = answers[Number(installationId)]
      if (requiresConfirmation === undefined) throw new Error('refused')
      return { requiresConfirmation }
    },
    (completed, total) => seen.push(`${completed}/${total}`),
  )
  expect(counts).toEqual({ updated: 1, reviewRequired: 1, failed: 1 })
  expect(seen).toEqual(['1/3', '2/3', '3/3'])
})

test('what is granted was asked for, and the network needs a domain', () => {
  const manifest = manifestFields.parse({
    ...testManifest,
    permissions: { optional: ['network:stream', 'ai:generate'] },
    network: { domains: ['*', 'example.org'] },
  })
  const selection = {
    optionalCapabilities: ['network:stream' as const, 'ai:generate' as const, 'notes:trash' as const],
    networkDomains: ['Example.org', 'other.org', '*'],
  }
  expect(buildTargetConsent(manifest, 'web', selection)).toEqual({
    target: 'web',
    optionalCapabilities: ['ai:generate', 'network:stream'],
    networkDomains: ['*', 'example.org'],
  })
  expect(() => buildTargetConsent(manifest, 'ios', selection)).toThrow('TARGET_UNAVAILABLE')
  expect(lacksDomain([], { ...selection, networkDomains: [] })).toBe(true)
  expect(lacksDomain([], { optionalCapabilities: [], networkDomains: [] })).toBe(false)
})

test('few installations are not worth a word', () => {
  const lineOf = (stats: object) =>
    render(<MarketplaceStatsLine stats={{ likeCount: 0, commentCount: 0, installCount: 0, ...stats }} />)
      .container.textContent
  expect(lineOf({ installCount: 99 })).toBe('')
  expect(lineOf({ installCount: 100, commentCount: 2 })).toBe('2100')
})

test('a description is drawn below the name of its App, and loads nothing', () => {
  const { container } = render(
    <MarkdownDescription
      content={'# Beans\n\n---\n\n<b>raw</b> `sow()` ![Field](https://a.example/b.png)'}
    />,
  )
  expect(container.querySelector('h2')?.textContent).toBe('Beans')
  expect(container.querySelector('code')?.textContent).toBe('sow()')
  expect(container.querySelector('hr, h1, b, img')).toBeNull()
  expect(container.querySelector('a')).toMatchObject({
    href: 'https://a.example/b.png',
    textContent: 'Field',
  })
})

test('a new comment stands at the head of the list and is counted, once', () => {
  const queryClient = new QueryClient()
  const client = createApiClient(async () => undefined)
  const { result } = renderHook(() => useApi(), {
    wrapper: ({ children }) => (
      <ApiProvider client={client} queryClient={queryClient}>
        {children}
      </ApiProvider>
    ),
  })
  const { appMarketplace } = result.current
  const list = appMarketplace.comments.list.infiniteQueryKey(commentsInput('a.b'))
  const detail = appMarketplace.detail.queryKey({ appId: 'a.b', locale: 'en' })
  queryClient.setQueryData(list, { pages: [{ items: [] }], pageParams: [null] })
  queryClient.setQueryData<object>(detail, { appId: 'a.b', stats: { commentCount: 1 } })
  const comment = { id: 'one', authorName: 'Ann', createdAt: new Date(), body: 'Tasty' }
  // The last one stands on a page that has not loaded.
  const older = { ...comment, id: 'two', createdAt: new Date(0) }
  for (const sent of [comment, comment, older]) {
    insertMarketplaceComment(queryClient, result.current, 'a.b', sent)
    expect(queryClient.getQueryData(list)?.pages).toEqual([{ items: [comment] }])
    expect(queryClient.getQueryData<object>(detail)).toMatchObject({ stats: { commentCount: 2 } })
  }
})
