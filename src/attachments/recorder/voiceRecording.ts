import { toDuration } from '../uploads/getAudioDuration.ts'

/** A file from the recorder. Browsers can't tell the duration of what they have recorded themselves. */
export interface VoiceRecording extends File {
  readonly isUserVoiceRecording: true
  /** Minutes and seconds, "03:07". */
  readonly audioDuration: string
  readonly audioDurationSeconds: number
  /** The id under which the device has stored it in parts while it grew. */
  readonly partsId?: string
}

/** Turns a recording into a file for the upload. */
export function voiceRecording(recording: Blob, seconds: number, partsId?: string): VoiceRecording {
  const type = recording.type || 'audio/webm'
  const file = new File([recording], `my_recording_${Date.now()}.${extensionOf(type)}`, { type })
  return Object.assign(file, {
    isUserVoiceRecording: true as const,
    audioDuration: toDuration(seconds).duration,
    audioDurationSeconds: seconds,
    partsId,
  })
}

/** What the device stores beside a recording, as it keeps only the content of files. */
export const recordingDetails = ({
  isUserVoiceRecording,
  audioDuration,
  audioDurationSeconds,
}: VoiceRecording) => ({ isUserVoiceRecording, audioDuration, audioDurationSeconds })

function extensionOf(type: string): string {
  const [, extension] = /^audio\/(mp4|ogg)(?:;|$)/.exec(type) ?? []
  return extension ?? 'webm'
}
