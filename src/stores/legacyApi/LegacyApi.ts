import type { z } from 'zod'
import type { analyticsInputs } from '../../contracts/inputs/analyticsInputs.ts'
import { hostedQuery, serviceApi } from '../serviceApi.ts'
import { emptyRouters } from './emptyRouters.ts'
import { comments, commentThreads } from './legacyComments.ts'
import { legacyConfig } from './legacyConfig.ts'
import { legacyNotes } from './legacyNotes.ts'
import { toLegacyTagRows } from './legacyTags.ts'

/**
 * The service as the older stores and screens call it. Every call becomes one or more of today's procedures;
 * new code calls those directly.
 */
export const LegacyApi = {
  ...emptyRouters,
  notes: legacyNotes,
  tags: { list: { query: async () => toLegacyTagRows(await serviceApi.tag.tree.query()) } },
  config: legacyConfig,
  comments,
  commentThreads,
  public: {
    linkPreview: hostedQuery<{ url: string }>('public.linkPreview'),
    musicMetadata: { query: async (_file?: { filePath: string }) => ({}) },
    latestClientVersion: { query: async () => '' },
  },
  analytics: {
    monthly: hostedQuery<z.input<typeof analyticsInputs.monthly>>('analytics.monthly'),
    insights: hostedQuery<z.input<typeof analyticsInputs.insights>>('analytics.insights'),
  },
}
