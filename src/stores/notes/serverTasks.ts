import { apiClient } from '../../transport/apiClient.ts'
import { storedToken } from '../user/sessionToken.ts'

/** A scheduled task of the service. */
export interface ServerTask {
  name: string
  isRunning?: boolean
}

export const archiveTaskName = 'auto-archive-quenzo'

/** Returns an empty list for users who are not administrators, and when the service doesn't answer. */
export const fetchServerTasks = async (): Promise<ServerTask[]> =>
  storedToken().user?.role === 'superadmin' ? apiClient.task.list.query().catch(() => []) : []

export const switchArchiveTask = (isOn: boolean) =>
  apiClient.task.upsertTask.mutate({ type: isOn ? 'start' : 'stop', task: archiveTaskName })
