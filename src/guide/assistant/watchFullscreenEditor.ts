const selector = '[data-fullscreen-editor]'

/**
 * Calls back while an editor fills the window: once it is open, after its content or the window's size has changed, and
 * once a frame at most. At other times it costs nothing, however much people write. Returns a cleanup function.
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
  // An editor becomes one that fills the window, or a new one opens in the body.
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
