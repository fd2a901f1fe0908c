import { defaultUserConfig, type UserConfig } from '../../contracts/userConfig.ts'
import { serviceApi } from '../serviceApi.ts'

interface Setting {
  key: string
  value: unknown
}

const beingSaved = new Set<Setting>()

/** For each question that is under way, the choices that its answer may not know. */
const questions = new Set<Set<Setting>>()

/** The user's settings. What people choose while an answer is under way is not undone by it. */
export const legacyConfig = {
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
