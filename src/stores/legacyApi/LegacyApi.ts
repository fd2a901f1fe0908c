import { apiClient } from '../../transport/apiClient.ts'
import { hostedQuery } from '../hostedProcedures.ts'
import { loadSettings, storeSetting } from '../user/loadSettings.ts'
import { comments, commentThreads } from './legacyComments.ts'
import { legacyNotes } from './legacyNotes.ts'
import { toLegacyTagRows } from './legacyTags.ts'

const emptyList = async (_input?: unknown): Promise<never[]> => []

/** Stands for procedures that no longer exist: returns an empty list without a request. */
const removed = { query: emptyList, mutate: emptyList, subscribe: () => ({ unsubscribe() {} }) }

const emptyRouters = {
  users: {
    list: removed,
    detail: removed,
    canRegister: removed,
    upsertUser: removed,
    upsertUserByAdmin: removed,
    deleteUser: removed,
    linkAccount: removed,
    unlinkAccount: removed,
    nativeAccountList: removed,
  },
  task: { list: removed, upsertTask: removed },
  aiTask: { list: removed, toggle: removed, delete: removed, runNow: removed },
  follows: {
    follow: removed,
    unfollow: removed,
    followList: removed,
    followerList: removed,
    recommandList: removed,
  },
}

/**
 * The service's procedures for the stores, with notes in the form that cards use (`LegacyNote`). Code that needs the
 * service's own form calls `apiClient`.
 */
export const LegacyApi = {
  ...emptyRouters,
  notes: legacyNotes,
  tags: { list: { query: async () => toLegacyTagRows(await apiClient.tag.tree.query()) } },
  config: { list: { query: loadSettings }, update: { mutate: storeSetting } },
  comments,
  commentThreads,
  public: {
    linkPreview: hostedQuery<{ url: string }>('public.linkPreview'),
    musicMetadata: apiClient.public.musicMetadata,
    latestClientVersion: { query: async () => '' },
  },
  analytics: apiClient.analytics,
}
