import type { ComposerFile } from '../ComposerFile.ts'
import { formatPlayTime } from './formatPlayTime.ts'

/** Older recordings are told by their names alone. */
export const isVoiceRecording = ({ name, isUserVoiceRecording }: ComposerFile) =>
  isUserVoiceRecording || name.startsWith('my_recording_')

/** How long a sound lasts, as its uploader measured it or else as a player has found out. Empty while nobody knows. */
export function durationText(
  { audioDuration, audioDurationSeconds }: Pick<ComposerFile, 'audioDuration' | 'audioDurationSeconds'>,
  found?: number,
): string {
  const seconds = audioDurationSeconds ?? found
  return audioDuration || (seconds === undefined ? '' : formatPlayTime(seconds))
}
