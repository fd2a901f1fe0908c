/** Starts a sound or a film. One that can't be played must not go on counting as playing. */
export async function playMedia(media: HTMLMediaElement) {
  try {
    await media.play()
  } catch (error) {
    // Paused, or given something else to play, before its first sound.
    if (error instanceof DOMException && error.name === 'AbortError') return
    console.error('play error:', error)
    media.pause()
  }
}
