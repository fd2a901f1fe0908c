import { observable, runInAction } from 'mobx'
import { createUnloadSwitch } from '../../../platform/askBeforeUnload.ts'

/** How far each upload of this tab is, in percent, by its job. They run on while nobody looks at them. */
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
