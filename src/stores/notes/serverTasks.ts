import { LegacyApi } from '../legacyApi/LegacyApi.ts'
import { storedToken } from '../storedToken.ts'

/** Something that the service does again and again by itself. */
export interface ServerTask {
  name: string
  isRunning?: boolean
}

export const archiveTaskName = 'auto-archive-quenzo'

/** Only administrators have any. */
export const fetchServerTasks = async (): Promise<ServerTask[]> =>
  storedToken().user?.role === 'superadmin' ? LegacyApi.task.list.query() : []
