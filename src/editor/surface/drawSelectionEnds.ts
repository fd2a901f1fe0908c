/** The groups around a place in an editor: that of its block, and in long code that of its line. */
function groupsAround(editor: HTMLElement, node: Node | null): HTMLElement[] {
  const element = node instanceof Element ? node : node?.parentElement
  const group = element?.closest<HTMLElement>('[data-slate-chunk]')
  return group && editor.contains(group) ? [group, ...groupsAround(editor, group.parentElement)] : []
}

/**
 * Has the ends of a selection drawn even when they are out of sight. Chromium forgets an end that is not: what is
 * typed over a long selection would replace a part of it only.
 */
export function drawSelectionEnds(editor: HTMLElement): () => void {
  let drawn: HTMLElement[] = []
  const update = () => {
    const selection = window.getSelection()
    const ends = selection?.isCollapsed === false ? [selection.anchorNode, selection.focusNode] : []
    const groups = ends.flatMap((node) => groupsAround(editor, node))
    for (const group of drawn) group.style.contentVisibility = ''
    for (const group of groups) group.style.contentVisibility = 'visible'
    drawn = groups
  }
  document.addEventListener('selectionchange', update)
  return () => document.removeEventListener('selectionchange', update)
}
