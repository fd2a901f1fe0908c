import { observable, runInAction } from 'mobx'
import { createUnloadSwitch } from '../../../platform/askBeforeUnload.ts'

/** Progress of the tab's uploads in percent, by job id. Uploads continue when the wizard is closed. */
export const runningUploads = observable.map<string, number>()

const askBeforeUnload = createUnloadSwitch()

export function showUpload(jobId: string, percent: number) {
  runInAction(() => runningUploads.set(jobId, percent))
  askBeforeUnload(true)
}

export function endUpload(jobId: string) {
  runInAction(() => runningUploads.delete(jobId))
  askBeforeUnload(runningUploads.size > 0)
}
