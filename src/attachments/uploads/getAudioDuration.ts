export interface AudioDuration {
  /** Minutes and seconds, "03:07". */
  duration: string
  durationSeconds: number
}

const twoDigits = (value: number) => String(value).padStart(2, '0')

/** How long a recording or a song is. Nothing for other files, or when the browser can't tell. */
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
    const duration = `${twoDigits(Math.floor(seconds / 60))}:${twoDigits(seconds % 60)}`
    return { duration, durationSeconds: seconds }
  } catch {
    return null
  } finally {
    URL.revokeObjectURL(address)
  }
}
