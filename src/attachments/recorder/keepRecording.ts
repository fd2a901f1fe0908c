import { randomUuid } from '../../platform/randomUuid.ts'
import { waitingFiles } from '../../stores/unsent/waitingFiles.ts'
import { recordingDetails, voiceRecording } from './voiceRecording.ts'

/** Stores a recording on the device while it grows, as a tablet may close the page at any time. It then waits for its note. */
export function keepRecording(noteId: string) {
  const id = randomUuid()
  return {
    /** `seconds` is the length so far. */
    add(part: Blob, seconds: number) {
      const file = voiceRecording(part, seconds)
      waitingFiles.addPart({ id, noteId, file, recording: recordingDetails(file) })
    },
    /** Once the whole recording is stored, or deleted. */
    forget: () => void waitingFiles.remove(id),
  }
}
