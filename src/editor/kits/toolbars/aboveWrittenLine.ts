/** Room for the menu of a toolbar below the text, in pixels. */
const menuHeight = 280

/**
 * The anchor of a menu that opens above its button: the button, or together with it the line that is being written, if
 * the menu would cover that.
 */
export const aboveWrittenLine = (button: () => HTMLElement | null) => ({
  getBoundingClientRect(): DOMRect {
    const box = button()?.getBoundingClientRect() ?? new DOMRect()
    const line = writtenLine()
    if (!line || line.top > box.top || line.bottom < box.top - menuHeight) return box
    return new DOMRect(box.x, line.top, box.width, box.bottom - line.top)
  },
})

function writtenLine(): DOMRect | undefined {
  const selection = window.getSelection()
  if (!selection?.rangeCount) return undefined
  const box = selection.getRangeAt(0).getBoundingClientRect()
  // A caret in an empty line has no box.
  return box.height > 0 ? box : selection.focusNode?.parentElement?.getBoundingClientRect()
}
