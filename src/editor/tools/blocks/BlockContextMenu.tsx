import { PathApi } from 'platejs'
import { useEditorRef } from 'platejs/react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '../../../ui/controls/menus/DropdownMenu.tsx'
import { selectBlocks, selectedIds } from '../../surface/blockSelection.ts'
import { syncSelection } from '../../surface/caret/syncSelection.ts'
import { EditorIcon, type EditorIconName } from '../../surface/EditorIcon.tsx'
import { askAi, hasAi } from '../../writing/askAi.ts'
import { type BlockKind, blockTable } from '../../writing/blocks/blockTable.ts'
import {
  alignSelectedBlocks,
  duplicateSelectedBlocks,
  indentSelectedBlocks,
  removeSelectedBlocks,
  turnSelectedBlocks,
} from './blockCommands.ts'
import { blockAround, entryOf } from './blockElements.ts'
import { focusBlockSelection, selectionField } from './focusBlockSelection.ts'

const choiceOf = (value: BlockKind): Choice<BlockKind> => ({ ...blockTable[value], value })

const kinds: Choice<BlockKind>[] = [
  { ...choiceOf('p'), label: 'paragraph' },
  ...(['h1', 'h2', 'h3', 'blockquote', 'code_drawing'] as const).map(choiceOf),
]

const alignments: Choice<'left' | 'center' | 'right'>[] = [
  { value: 'left', label: 'align-left', icon: 'align-left' },
  { value: 'center', label: 'align-center', icon: 'align-center' },
  { value: 'right', label: 'align-right', icon: 'align-right' },
]

/** The menu of the selected blocks, which a right click opens. */
export function BlockContextMenu() {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const [position, setPosition] = useBlockMenu()
  const box = new DOMRect(position?.x, position?.y, 0, 0)
  const isAsking = useRef(false)
  const askWhenClosed = (isOpen: boolean) => {
    // A menu that is still closing would take the focus from the one that opens.
    if (!isOpen && isAsking.current) askAi(editor)
    isAsking.current = false
  }
  return (
    <DropdownMenu
      modal={false}
      open={position !== undefined}
      onOpenChange={() => setPosition(undefined)}
      onOpenChangeComplete={askWhenClosed}
    >
      <DropdownMenuContent
        anchor={{ getBoundingClientRect: () => box }}
        align="start"
        className="block-menu"
        // The keys go on acting on the selected blocks, if there still are any.
        finalFocus={() =>
          selectedIds(editor).size > 0 ? selectionField(editor) : editor.api.toDOMNode(editor)
        }
      >
        {hasAi(editor) && (
          <DropdownMenuItem
            onClick={() => {
              isAsking.current = true
            }}
          >
            <EditorIcon name="ai-flat" />
            {t('ask-ai')}
          </DropdownMenuItem>
        )}
        <DropdownMenuItem variant="destructive" onClick={() => removeSelectedBlocks(editor)}>
          <EditorIcon name="trash" />
          {t('delete')}
        </DropdownMenuItem>
        <DropdownMenuItem onClick={() => duplicateSelectedBlocks(editor)}>
          <EditorIcon name="copy" />
          {t('duplicate')}
        </DropdownMenuItem>
        <Submenu
          icon="refresh"
          label="turn-into"
          choices={kinds}
          onChoose={(kind) => turnSelectedBlocks(editor, kind)}
        />
        <DropdownMenuSeparator />
        <DropdownMenuItem onClick={() => indentSelectedBlocks(editor, 1)}>
          <EditorIcon name="indent" />
          {t('indent')}
        </DropdownMenuItem>
        <DropdownMenuItem onClick={() => indentSelectedBlocks(editor, -1)}>
          <EditorIcon name="outdent" />
          {t('outdent')}
        </DropdownMenuItem>
        <Submenu
          icon="align-left"
          label="align"
          choices={alignments}
          onChoose={(align) => alignSelectedBlocks(editor, align)}
        />
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

interface Choice<Value extends string> {
  value: Value
  /** A translation key. */
  label: string
  icon: EditorIconName
}

interface SubmenuProps<Value extends string> extends Pick<Choice<string>, 'label' | 'icon'> {
  choices: readonly Choice<Value>[]
  onChoose: (value: Value) => void
}

function Submenu<Value extends string>({ icon, label, choices, onChoose }: SubmenuProps<Value>) {
  const { t } = useTranslation()
  return (
    <DropdownMenuSub>
      <DropdownMenuSubTrigger>
        <EditorIcon name={icon} />
        {t(label)}
      </DropdownMenuSubTrigger>
      <DropdownMenuSubContent className="block-submenu">
        {choices.map((choice) => (
          <DropdownMenuItem key={choice.value} onClick={() => onChoose(choice.value)}>
            <EditorIcon name={choice.icon} />
            {t(choice.label)}
          </DropdownMenuItem>
        ))}
      </DropdownMenuSubContent>
    </DropdownMenuSub>
  )
}

interface Position {
  x: number
  y: number
}

/** The place of the open menu. */
function useBlockMenu() {
  const editor = useEditorRef()
  const [position, setPosition] = useState<Position>()
  useEffect(() => {
    const surface = editor.api.toDOMNode(editor)
    const container = surface?.closest<HTMLElement>('.note-editor')
    if (!surface || !container) return
    const controller = new AbortController()
    const options = { signal: controller.signal, capture: true }
    /** The press that is about to open the menu, with the caret before it: a right click may move that. */
    let press: { caret?: number[] } | undefined
    const readPress = ({ button, ctrlKey }: PointerEvent) => {
      // On a Mac, Ctrl+click is a right click too.
      if (button !== 2 && !ctrlKey) return
      syncSelection(editor)
      press = { caret: editor.api.isFocused() ? editor.selection?.focus.path : undefined }
    }
    container.addEventListener('pointerdown', readPress, options)
    container.addEventListener(
      'contextmenu',
      (event) => {
        const { target, clientX, clientY, shiftKey } = event
        // Long presses on touch screens select text.
        if (navigator.maxTouchPoints > 0 || 'ontouchstart' in window) return
        if (!(target instanceof Element) || !container.contains(target)) return
        // The menu key opens that of the browser, for the word at the caret.
        if (!press && surface.contains(target)) return
        const caret = press?.caret
        press = undefined
        const isHandle = target.closest('.block-handle') !== null
        const block = blockAround(surface, target)
        const [node, path] = (block && entryOf(editor, block)) ?? []
        if (!isHandle && (!node || !path)) {
          event.preventDefault()
          return
        }
        if (node && path) {
          const isSelected = selectedIds(editor).has(String(node.id))
          const hasCaret = !!caret && PathApi.isAncestor(path, caret)
          // Its text has the browser's menu, with what corrects spelling.
          if (hasCaret && !isSelected && !editor.api.isVoid(node)) return
          if (!isSelected) selectBlocks(editor, [...(shiftKey ? selectedIds(editor) : []), String(node.id)])
        }
        event.preventDefault()
        focusBlockSelection(editor)
        // The click that opens it would close it again.
        setTimeout(() => setPosition({ x: clientX, y: clientY }))
      },
      options,
    )
    return () => controller.abort()
  }, [editor])
  return [position, setPosition] as const
}
