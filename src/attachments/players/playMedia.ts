/** Starts a sound or a film. One that can't be played must not go on counting as playing. */
export async function playMedia(media: HTMLMediaElement) {
  // After a failure the browser refuses to play, and does not try again by itself.
  if (media.error) media.load()
  try {
    await media.play()
  } catch (error) {
    // Paused, or given something else to play, before its first sound.
    if (error instanceof DOMException && error.name === 'AbortError') return
    console.error('play error:', error)
    media.pause()
  }
}
