/** Starts playback. If that fails, the element is paused, so that it does not appear to be playing. */
export async function playMedia(media: HTMLMediaElement) {
  // After an error, the browser only retries after an explicit load.
  if (media.error) media.load()
  try {
    await media.play()
  } catch (error) {
    // Paused, or given another source, before playback started.
    if (error instanceof DOMException && error.name === 'AbortError') return
    console.error('play error:', error)
    media.pause()
  }
}
