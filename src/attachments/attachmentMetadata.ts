export interface AttachmentMetadata {
  /** Minutes and seconds, "03:07". */
  audioDuration?: string
  audioDurationSeconds?: number
  isUserVoiceRecording?: boolean
  transcription?: { status?: string; text?: string }
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null

const textOf = (value: unknown) => (typeof value === 'string' ? value : undefined)

/** Programs of any age have written these, so each is checked before a player relies on it. */
export function attachmentMetadata(stored: Record<string, unknown> | null | undefined): AttachmentMetadata {
  const { audioDuration, audioDurationSeconds, isUserVoiceRecording, transcription } = stored ?? {}
  return {
    audioDuration: textOf(audioDuration),
    audioDurationSeconds: typeof audioDurationSeconds === 'number' ? audioDurationSeconds : undefined,
    isUserVoiceRecording: isUserVoiceRecording === true,
    transcription: isRecord(transcription)
      ? { status: textOf(transcription.status), text: textOf(transcription.text) }
      : undefined,
  }
}
