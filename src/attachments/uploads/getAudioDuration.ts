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
    const seconds = await new Promise<number>((resolve, reject) => {
      const audio = new Audio()
      audio.preload = 'metadata'
      audio.onloadedmetadata = () => resolve(Math.floor(audio.duration))
      audio.onerror = reject
      audio.src = address
    })
    if (!Number.isFinite(seconds)) return null
    return toDuration(seconds)
  } catch {
    return null
  } finally {
    URL.revokeObjectURL(address)
  }
}
