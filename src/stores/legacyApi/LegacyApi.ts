import { apiClient } from '../../transport/apiClient.ts'
import { hostedQuery } from '../hostedProcedures.ts'
import { loadSettings, storeSetting } from '../user/loadSettings.ts'
import { comments, commentThreads } from './legacyComments.ts'
import { legacyNotes } from './legacyNotes.ts'
import { fetchTagRows } from './legacyTags.ts'
import { removed } from './removed.ts'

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
 * The service's procedures under their former names. The client itself calls `apiClient`, or what gives it notes in the
 * form of cards (`legacyNotes`): the first notes would otherwise wait for all of this.
 */
export const LegacyApi = {
  ...emptyRouters,
  notes: legacyNotes,
  tags: { list: { query: fetchTagRows } },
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
