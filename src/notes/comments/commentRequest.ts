const eventName = 'quenzo:open-comments'

/** Asks the card or page that shows a note to open its comments. */
export const requestComments = (noteId: string) =>
  void window.dispatchEvent(new CustomEvent(eventName, { detail: { noteId } }))

/** Calls back with the id of each note whose comments are requested. Returns a cleanup function. */
export function onCommentRequest(open: (noteId: unknown) => void): () => void {
  const listener = (event: Event) => event instanceof CustomEvent && open(event.detail?.noteId)
  window.addEventListener(eventName, listener)
  return () => window.removeEventListener(eventName, listener)
}
