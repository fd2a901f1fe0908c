const isForward: Record<string, boolean | undefined> = { ArrowRight: true, ArrowLeft: false }

/**
 * Makes the buttons of a toolbar one stop of the Tab key, between which the arrow keys, Home and End move. Some of them
 * belong to the composer around the editor, or load later. Returns a cleanup function.
 */
export function moveBetweenButtons(toolbar: HTMLElement): () => void {
  const buttons = () =>
    [...toolbar.querySelectorAll('button')].filter((button) => !button.disabled && button.checkVisibility())

  /** Until one of them has had the focus, the stop is the first, even if others loaded before it. */
  let lastFocused: EventTarget | null = null
  const keepOneStop = () => {
    const all = buttons()
    const current = all.find((button) => button === lastFocused) ?? all[0]
    for (const button of all) button.tabIndex = button === current ? 0 : -1
  }
  const handleFocus = ({ target }: FocusEvent) => {
    lastFocused = target
    keepOneStop()
  }
  const handleKeyDown = (event: KeyboardEvent) => {
    const all = buttons()
    const at = event.target instanceof HTMLButtonElement ? all.indexOf(event.target) : -1
    if (at < 0 || event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return
    const forward = isForward[event.key]
    const isReversed = getComputedStyle(toolbar).direction === 'rtl'
    let next: HTMLElement | undefined
    if (event.key === 'Home') next = all[0]
    else if (event.key === 'End') next = all.at(-1)
    else if (forward !== undefined) next = all.at((at + (forward === isReversed ? -1 : 1)) % all.length)
    if (!next) return
    event.preventDefault()
    event.stopPropagation()
    next.focus()
  }
  const changes = new MutationObserver(keepOneStop)
  changes.observe(toolbar, { childList: true, subtree: true, attributeFilter: ['disabled'] })
  toolbar.addEventListener('focusin', handleFocus)
  toolbar.addEventListener('keydown', handleKeyDown)
  keepOneStop()
  return () => {
    changes.disconnect()
    toolbar.removeEventListener('focusin', handleFocus)
    toolbar.removeEventListener('keydown', handleKeyDown)
  }
}
