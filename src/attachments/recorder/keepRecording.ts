import { randomUuid } from '../../platform/randomUuid.ts'
import { waitingFiles } from '../../stores/unsent/waitingFiles.ts'
import { recordingDetails, voiceRecording } from './voiceRecording.ts'

/** Stores a recording on the device while it grows, as a tablet may close the page at any time. It then waits for its note. */
export function keepRecording(noteId: string) {
  const id = randomUuid()
  return {
    id,
    /** `seconds` is the length so far. */
    add(part: Blob, seconds: number) {
      const file = voiceRecording(part, seconds)
      waitingFiles.addPart({ id, noteId, file, recording: recordingDetails(file) })
    },
    /** Call it if the recording is not wanted. Otherwise, the whole one replaces its parts. */
    forget: () => void waitingFiles.remove(id),
  }
}
