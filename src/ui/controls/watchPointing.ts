/** Tells when somebody points at a control, or comes to it by keyboard. Answers the function that ends this. */
export function watchPointing(control: Element, changed: (isPointedAt: boolean) => void): () => void {
  const listening = new AbortController()
  const on = (type: string, listener: (event: Event) => void) =>
    control.addEventListener(type, listener, { signal: listening.signal })

  on('pointerenter', (event) => {
    // A finger covers what it would show.
    if (event instanceof PointerEvent && event.pointerType !== 'touch') changed(true)
  })
  on('focus', () => control.matches(':focus-visible') && changed(true))
  for (const end of ['pointerleave', 'pointerdown', 'blur']) on(end, () => changed(false))
  return () => listening.abort()
}
