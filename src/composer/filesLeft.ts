import { observable } from 'mobx'
import type { ComposerFile } from '../attachments/ComposerFile.ts'

/** Files without a composer, with the id of their note. */
export const left = observable.map<ComposerFile, string>(undefined, { deep: false })

/** The ids of saved notes whose files closed windows have left on the device, such as a recording that was cut off. */
export const leftOnDevice = observable.set<string>()

/** Whether a note waits for its next composer with files that are not uploaded. Observable. Cards ask it without the composer. */
export const hasFilesLeft = (noteId: string) =>
  leftOnDevice.has(noteId) ||
  [...left].some(([{ uploadPromise }, owner]) => owner === noteId && !uploadPromise.value)
