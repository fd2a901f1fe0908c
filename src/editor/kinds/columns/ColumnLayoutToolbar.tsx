import type { SlateEditor, TElement } from 'platejs'
import { useEditorRef, useReadOnly } from 'platejs/react'
import { use, useSyncExternalStore } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { CaretPanel } from '../../surface/CaretPanel.tsx'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import { watchEditor } from '../../surface/selectionState.ts'
import { EditorHostContext } from '../../tools/toolbar/EditorHostContext.ts'
import { runCommand } from '../../tools/toolbar/editorCommands.ts'
import { useFocusWithTools } from '../../tools/toolbar/openToolbars.ts'
import { textBeside, useRoomBelow } from '../../tools/toolbar/roomBelow.ts'
import { Toolbar, ToolbarGroup, ToolbarSeparator } from '../../tools/toolbar/Toolbar.tsx'
import { ToolbarButton } from '../../tools/toolbar/ToolbarButton.tsx'
import { isMedia } from '../media/isMedia.ts'
import { columnLayouts, setColumnWidths } from './setColumnWidths.ts'

/** Changes the widths of the columns with the caret. One serves all columns of the editor. */
export function ColumnLayoutToolbar() {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const isFocused = useFocusWithTools()
  const isReadOnly = useReadOnly()
  const formattingBar = use(EditorHostContext)?.toolbarPortal
  const group = useSyncExternalStore(
    (listener) => watchEditor(editor, listener),
    () => groupAtCaret(editor)?.[0],
  )
  const isOpen = group !== undefined && isFocused && !isReadOnly
  const [, path] = (isOpen && groupAtCaret(editor)) || []
  const { isBelowText, isBetweenText } = path ? textBeside(editor, path, formattingBar) : {}
  useRoomBelow(editor, isBetweenText ? String(group?.id) : undefined)
  if (!isOpen) return null
  const change = (apply: (at: number[]) => void) => () =>
    runCommand(editor, () => {
      const [, at] = groupAtCaret(editor) ?? []
      if (at) apply(at)
    })
  return (
    <CaretPanel
      anchor={() => editor.api.toDOMNode(group) ?? null}
      side={isBelowText ? 'bottom' : 'top'}
      align="center"
      sideOffset={10}
      className="column-toolbar"
    >
      <Toolbar aria-label={t('columns')}>
        <ToolbarGroup>
          {columnLayouts.map((widths) => (
            <ToolbarButton
              key={widths.join()}
              aria-label={widths.join(' ')}
              tooltip={widths.join(' ')}
              onClick={change((at) => setColumnWidths(editor, at, widths))}
            >
              <span className="column-layout">
                {widths.map((width, index) => (
                  // biome-ignore lint/suspicious/noArrayIndexKey: a column is identified by its index
                  <i key={index} style={{ width }} />
                ))}
              </span>
            </ToolbarButton>
          ))}
        </ToolbarGroup>
        <ToolbarSeparator />
        <ToolbarButton
          aria-label={t('delete')}
          tooltip={t('delete')}
          onClick={change((at) => editor.tf.removeNodes({ at }))}
        >
          <EditorIcon name="trash" />
        </ToolbarButton>
      </Toolbar>
    </CaretPanel>
  )
}

/** The innermost columns, unless a table or a picture between them and the caret has a toolbar of its own. */
function groupAtCaret(editor: SlateEditor) {
  if (!editor.selection || !editor.api.isCollapsed()) return undefined
  const [element] = editor.api.void<TElement>() ?? []
  if (element && isMedia(element)) return undefined
  const entry = editor.api.above<TElement>({ match: { type: ['column_group', 'table'] } })
  return entry?.[0].type === 'column_group' ? entry : undefined
}
