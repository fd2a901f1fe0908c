import { defaultUserConfig, type UserConfig } from '../../contracts/settings/userConfig.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { hostedQuery } from '../hostedProcedures.ts'
import { comments, commentThreads } from './legacyComments.ts'
import { legacyNotes } from './legacyNotes.ts'
import { toLegacyTagRows } from './legacyTags.ts'

interface Setting {
  key: string
  value: unknown
}

/** Settings whose save request is running. */
const saving = new Set<Setting>()

/** For each running `list` query, the settings that its response may not contain yet. */
const runningQueries = new Set<Set<Setting>>()

/** The user's settings. A stale response does not undo what the user has changed since the request. */
const legacyConfig = {
  list: {
    async query(): Promise<UserConfig> {
      const changed = new Set(saving)
      runningQueries.add(changed)
      try {
        const stored = await apiClient.config.get.query()
        const newer = Object.fromEntries([...changed].map(({ key, value }) => [key, value]))
        return { ...defaultUserConfig(), ...stored, ...newer }
      } finally {
        runningQueries.delete(changed)
      }
    },
  },
  update: {
    async mutate(sent: Setting & { options?: string[] }) {
      const setting: Setting = { ...sent }
      saving.add(setting)
      for (const changed of runningQueries) changed.add(setting)
      try {
        const stored = await apiClient.config.set.mutate(sent)
        setting.value = stored[sent.key]
        return stored
      } catch (error) {
        for (const changed of runningQueries) changed.delete(setting)
        throw error
      } finally {
        saving.delete(setting)
      }
    },
  },
}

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
  config: legacyConfig,
  comments,
  commentThreads,
  public: {
    linkPreview: hostedQuery<{ url: string }>('public.linkPreview'),
    musicMetadata: apiClient.public.musicMetadata,
    latestClientVersion: { query: async () => '' },
  },
  analytics: apiClient.analytics,
}
