import type { z } from 'zod'
import type { analyticsInputs } from '../../contracts/inputs/analyticsInputs.ts'
import { defaultUserConfig, type UserConfig } from '../../contracts/userConfig.ts'
import { hostedQuery, serviceApi } from '../serviceApi.ts'
import { comments, commentThreads } from './legacyComments.ts'
import { legacyNotes } from './legacyNotes.ts'
import { toLegacyTagRows } from './legacyTags.ts'

interface Setting {
  key: string
  value: unknown
}

const beingSaved = new Set<Setting>()

/** For each question that is under way, the choices that its answer may not know. */
const questions = new Set<Set<Setting>>()

/** The user's settings. What people choose while an answer is under way is not undone by it. */
const legacyConfig = {
  list: {
    async query(): Promise<UserConfig> {
      const chosen = new Set(beingSaved)
      questions.add(chosen)
      try {
        const stored = await serviceApi.config.get.query()
        const newer = Object.fromEntries([...chosen].map(({ key, value }) => [key, value]))
        return { ...defaultUserConfig(), ...stored, ...newer }
      } finally {
        questions.delete(chosen)
      }
    },
  },
  update: {
    async mutate(setting: Setting) {
      beingSaved.add(setting)
      for (const chosen of questions) chosen.add(setting)
      try {
        return await serviceApi.config.set.mutate(setting)
      } catch (error) {
        for (const chosen of questions) chosen.delete(setting)
        throw error
      } finally {
        beingSaved.delete(setting)
      }
    },
  },
}

const nothing = async (_input?: unknown): Promise<never[]> => []

/** No service has these any more: screens that still ask for them find nothing, without a request. */
const gone = { query: nothing, mutate: nothing, subscribe: () => ({ unsubscribe() {} }) }

const emptyRouters = {
  users: {
    list: gone,
    detail: gone,
    canRegister: gone,
    upsertUser: gone,
    upsertUserByAdmin: gone,
    deleteUser: gone,
    linkAccount: gone,
    unlinkAccount: gone,
    nativeAccountList: gone,
  },
  task: { list: gone, upsertTask: gone },
  aiTask: { list: gone, toggle: gone, delete: gone, runNow: gone },
  follows: { follow: gone, unfollow: gone, followList: gone, followerList: gone, recommandList: gone },
}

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
