const selector = '[data-fullscreen-editor]'

/**
 * Calls `onChange` when a full-screen editor opens, and when its content or the window size changes, at most once per
 * frame. Other editors are not observed, so typing in them costs nothing. Returns a cleanup function.
 */
export function watchFullscreenEditor(onChange: () => void): () => void {
  let frame = 0
  const schedule = () => {
    frame ||= requestAnimationFrame(() => {
      frame = 0
      onChange()
    })
  }

  const content = new MutationObserver(schedule)
  function follow() {
    content.disconnect()
    const editor = document.querySelector(selector)
    if (!editor) return
    content.observe(editor, { childList: true, subtree: true })
    schedule()
  }
  // An existing editor switches to full screen, or a new one is mounted in the body.
  const marks = new MutationObserver(follow)
  marks.observe(document.body, { subtree: true, attributeFilter: ['data-fullscreen-editor'] })
  const body = new MutationObserver(follow)
  body.observe(document.body, { childList: true })
  window.addEventListener('resize', follow)
  follow()

  return () => {
    cancelAnimationFrame(frame)
    for (const observer of [content, marks, body]) observer.disconnect()
    window.removeEventListener('resize', follow)
  }
}
