import { NodeApi } from 'platejs'
import { type PlateEditor, useEditorRef } from 'platejs/react'
import { type ReactNode, useState } from 'react'
import { syncSelection } from '../../../surface/caret/syncSelection.ts'
import { renderNow } from '../../../surface/renderNow.tsx'
import { useSelectionState } from '../../../surface/selectionState.ts'
import { ToolbarButton } from '../ToolbarButton.tsx'
import { ToolbarMenu } from '../ToolbarMenu.tsx'
import { ColorPicker } from './ColorPicker.tsx'
import { isSameColor, mergeColors, recordColor } from './colors.ts'

type ColorMark = 'color' | 'backgroundColor'

interface FontColorToolbarButtonProps {
  nodeType: ColorMark
  tooltip: string
  /** The icon. */
  children: ReactNode
}

/** The recently used colours, for as long as the editor is mounted. On phones the button itself comes and goes. */
const recentColors: Record<ColorMark, WeakMap<PlateEditor, string[]>> = {
  color: new WeakMap(),
  backgroundColor: new WeakMap(),
}

/** Colours the selected text, or its background. */
export function FontColorToolbarButton({ nodeType, tooltip, children }: FontColorToolbarButtonProps) {
  const editor = useEditorRef()
  const mark = useSelectionState(({ marks }) => marks[nodeType])
  const isInCode = useSelectionState((state) => state.isInCode)
  const recent = recentColors[nodeType]
  const [colorsQueue, setQueue] = useState(() => recent.get(editor) ?? [])
  const [updatedColor, setUpdatedColor] = useState<string>()
  const [hasColors, setHasColors] = useState(false)
  const color = typeof mark === 'string' && mark ? mark : undefined

  const keepQueue = (queue: string[]) => {
    recent.set(editor, queue)
    setQueue(queue)
  }
  const handleOpenChange = (isOpen: boolean) => {
    setUpdatedColor(undefined)
    if (!isOpen) return
    syncSelection(editor)
    setHasColors(isAnyColored(editor, nodeType))
    const merged = mergeColors(colorsQueue, usedColors(editor, nodeType))
    keepQueue(color ? recordColor(merged, color) : merged)
  }
  return (
    <ToolbarMenu
      trigger={
        <ToolbarButton aria-label={tooltip} tooltip={tooltip} disabled={isInCode}>
          {children}
        </ToolbarButton>
      }
      onOpenChange={handleOpenChange}
      className="color-picker"
    >
      <ColorPicker
        color={color}
        colorsQueue={colorsQueue}
        updatedColor={updatedColor}
        canClear={color !== undefined || hasColors}
        updateColor={(next) => setColor(editor, nodeType, next)}
        updateCustomColor={(next) => {
          setUpdatedColor(next)
          setColor(editor, nodeType, next)
        }}
        recordColorUsage={(used) => keepQueue(recordColor(colorsQueue, used))}
        clearColor={() => setColor(editor, nodeType, undefined)}
      />
    </ToolbarMenu>
  )
}

/** The colours of all text, in the order of the note. */
function usedColors(editor: PlateEditor, nodeType: ColorMark): string[] {
  const colors = new Set<string>()
  for (const [{ [nodeType]: color }] of NodeApi.texts(editor)) {
    if (typeof color === 'string') colors.add(color)
  }
  return [...colors]
}

/** The colour of a selection is that of its first words, and others in it may have one too. */
const isAnyColored = (editor: PlateEditor, nodeType: ColorMark): boolean =>
  editor.api.isExpanded() && editor.api.some({ match: ({ [nodeType]: color }) => Boolean(color) })

/** Black text is text without a colour: in the dark theme, it could not be read. */
function setColor(editor: PlateEditor, nodeType: ColorMark, color: string | undefined) {
  if (!editor.selection) return
  if (color === undefined || (nodeType === 'color' && isSameColor('#000000', color))) {
    editor.tf.removeMark(nodeType)
  } else editor.tf.addMark(nodeType, color)
  renderNow(editor)
}
