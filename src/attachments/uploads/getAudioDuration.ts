import { sleep } from '../../platform/sleep.ts'

/** Milliseconds. A phone that saves power or data may read no audio by itself, and the upload begins after this. */
const patience = 3000

interface AudioDuration {
  /** Minutes and seconds, "03:07". */
  duration: string
  durationSeconds: number
}

const twoDigits = (value: number) => String(value).padStart(2, '0')

export const toDuration = (seconds: number): AudioDuration => ({
  duration: `${twoDigits(Math.floor(seconds / 60))}:${twoDigits(seconds % 60)}`,
  durationSeconds: seconds,
})

/** Measures the duration of an audio file. Returns null for other files, or if the browser can't decode it. */
export async function getAudioDuration(file: File): Promise<AudioDuration | null> {
  if (!file.type.startsWith('audio/')) return null
  const address = URL.createObjectURL(file)
  try {
    const measured = new Promise<number>((resolve, reject) => {
      const audio = new Audio()
      audio.preload = 'metadata'
      audio.onloadedmetadata = () => resolve(Math.floor(audio.duration))
      audio.onerror = reject
      audio.src = address
    })
    const seconds = await Promise.race([measured, sleep(patience)])
    return seconds !== undefined && Number.isFinite(seconds) ? toDuration(seconds) : null
  } catch {
    return null
  } finally {
    URL.revokeObjectURL(address)
  }
}
