import type { SlateEditor } from 'platejs'

/** What scrolls the text: a part of the composer around it, or the editor itself. */
export function scrollRegionOf(editor: SlateEditor): HTMLElement | null | undefined {
  const surface = editor.api.toDOMNode(editor)
  return (
    surface?.closest<HTMLElement>('[data-editor-scroll-region], [data-mobile-editor-sheet-scroll-region]') ??
    surface?.closest<HTMLElement>('.note-editor')
  )
}
