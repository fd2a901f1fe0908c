import { ElementApi, NodeApi, type Path, PathApi, type SlateEditor } from 'platejs'
import { useLayoutEffect } from 'react'

/** Where a toolbar beside a block would cover words, or the formatting bar. */
export interface TextBeside {
  isBelowText: boolean
  isBetweenText: boolean
}

export function textBeside(editor: SlateEditor, path: Path, formattingBar?: Element | null): TextBeside {
  const hasText = (at: Path | undefined) => {
    const [block] = (at && editor.api.node(at)) ?? []
    return ElementApi.isElement(block) && (editor.api.isVoid(block) || NodeApi.string(block).trim() !== '')
  }
  // On phones it is empty.
  const isBelowBar = !!formattingBar?.hasChildNodes() && path.every((index) => index === 0)
  const isBelowText = isBelowBar || hasText(PathApi.previous(path))
  return { isBelowText, isBetweenText: isBelowText && hasText(PathApi.next(path)) }
}

/** The rendered block with an id. */
export const elementOf = (editor: SlateEditor, id: string) =>
  editor.api.toDOMNode(editor)?.querySelector<HTMLElement>(`[data-block-id="${CSS.escape(id)}"]`) ?? undefined

/** Moves the text below a block away while its toolbar is there, which would cover it. */
export function useRoomBelow(editor: SlateEditor, id: string | undefined) {
  useLayoutEffect(() => {
    const block = id && elementOf(editor, id)
    if (!block) return
    block.dataset.toolbarBelow = ''
    return () => {
      delete block.dataset.toolbarBelow
    }
  }, [editor, id])
}
