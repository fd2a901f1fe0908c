/** Starts playback. If that fails, the element is paused, so that it does not appear to be playing. */
export async function playMedia(media: HTMLMediaElement) {
  // After an error, such as a lost connection, the browser only retries after an explicit load, which would begin anew.
  if (media.error) {
    const { currentTime } = media
    media.load()
    media.currentTime = currentTime
  }
  try {
    await media.play()
  } catch (error) {
    // Paused, or given another source, before playback started.
    if (error instanceof DOMException && error.name === 'AbortError') return
    console.error('play error:', error)
    media.pause()
  }
}
