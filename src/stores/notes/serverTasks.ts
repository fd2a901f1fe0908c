import { LegacyApi } from '../legacyApi/LegacyApi.ts'
import { storedToken } from '../user/sessionToken.ts'

/** A scheduled task of the service. */
export interface ServerTask {
  name: string
  isRunning?: boolean
}

export const archiveTaskName = 'auto-archive-quenzo'

/** Returns an empty list for users who are not administrators. */
export const fetchServerTasks = async (): Promise<ServerTask[]> =>
  storedToken().user?.role === 'superadmin' ? LegacyApi.task.list.query() : []
