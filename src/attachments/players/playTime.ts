import type { ComposerFile } from '../ComposerFile.ts'

/** Formats seconds as "3:07", and an unknown time as "0:00". */
export function formatPlayTime(seconds: number): string {
  const whole = Number.isFinite(seconds) && seconds > 0 ? Math.floor(seconds) : 0
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`
}

/** The duration of an audio file as measured at upload, or else by the player. Empty if unknown. */
export function durationText(
  { audioDuration, audioDurationSeconds }: Pick<ComposerFile, 'audioDuration' | 'audioDurationSeconds'>,
  measured?: number,
): string {
  const seconds = audioDurationSeconds ?? measured
  return audioDuration || (seconds === undefined ? '' : formatPlayTime(seconds))
}
