import type { TElement } from 'platejs'
import { type PlateEditor, useEditorRef, usePluginOption } from 'platejs/react'
import {
  type ClipboardEvent,
  type KeyboardEvent,
  type SyntheticEvent,
  useEffect,
  useLayoutEffect,
  useSyncExternalStore,
} from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { isBlock } from '../../document/nodeKinds.ts'
import { BlockSelectionPlugin, selectBlocks, selectedBlocks } from '../../surface/blockSelection.ts'
import { moveCaretBehindVoid } from '../../surface/caret/moveCaretBehindVoid.ts'
import { selectAll } from '../../surface/keyboard/selectAll.ts'
import { focusNow } from '../../surface/renderNow.tsx'
import { watchEditor } from '../../surface/selectionState.ts'
import { askAi } from '../../writing/askAi.ts'
import { writeClipboard } from '../../writing/clipboard/clipboardKits.ts'
import { indentSelectedBlocks, removeSelectedBlocks, selectedWithHeld } from './blockCommands.ts'
import { setSelectionField } from './focusBlockSelection.ts'
import { moveBlockSelection } from './moveBlockSelection.ts'

/** Puts the caret at the end of the selected blocks. What is typed on a picture goes into a new line behind it. */
function writeOn(editor: PlateEditor) {
  const [, path] = selectedBlocks(editor).at(-1) ?? []
  selectBlocks(editor, [])
  if (path) editor.tf.select(path, { edge: 'end' })
  focusNow(editor)
}

/** The toolbar changes the selected text, which would otherwise be where the caret was last. */
function selectTextOfBlocks(editor: PlateEditor) {
  const blocks = selectedBlocks(editor)
  const [[, first] = [], [, last] = []] = [blocks[0], blocks.at(-1)]
  const text = first && last && editor.api.range(first, last)
  if (text) editor.tf.select(text)
}

/** Marks the selected blocks in the page, and handles the keys that act on them. */
export function SelectedBlocks() {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const ids = usePluginOption(BlockSelectionPlugin, 'selectedIds')
  const hasSelection = ids.size > 0
  const children = useSyncExternalStore(
    (listener) => watchEditor(editor, listener),
    // A change of the text matters only while there are marks to keep.
    () => (hasSelection ? editor.children : undefined),
  )

  // biome-ignore lint/correctness/useExhaustiveDependencies: a change may re-render a selected block
  useLayoutEffect(() => {
    const elements = selectedWithHeld(editor).flatMap((path) => {
      const [block] = editor.api.node<TElement>(path) ?? []
      return (block && editor.api.toDOMNode(block)) ?? []
    })
    for (const element of elements) element.dataset.blockSelected = ''
    return () => {
      for (const element of elements) delete element.dataset.blockSelected
    }
  }, [editor, ids, children])

  useEffect(() => {
    if (!hasSelection) return
    const clear = ({ target }: Event) => {
      const isIn = (places: string) => target instanceof Element && target.closest(places) !== null
      if (isIn('.block-handles, .block-selection, .app-menu-surface, [data-ai-tools]')) return
      if (isIn('.toolbar')) selectTextOfBlocks(editor)
      // Files and tags would replace the blocks.
      if (isIn('[data-editor-app-actions]')) editor.tf.collapse({ edge: 'end' })
      selectBlocks(editor, [])
    }
    document.addEventListener('pointerdown', clear, true)
    const surface = editor.api.toDOMNode(editor)
    surface?.addEventListener('focus', clear)
    return () => {
      document.removeEventListener('pointerdown', clear, true)
      surface?.removeEventListener('focus', clear)
    }
  }, [editor, hasSelection])

  const copy = (event: ClipboardEvent) => {
    const blocks = selectedWithHeld(editor).flatMap((path) => editor.api.node<TElement>(path)?.[0] ?? [])
    if (blocks.length === 0) return
    event.preventDefault()
    writeClipboard(editor, event.clipboardData, blocks.filter(isBlock))
  }
  /** People who have moved a line write on in it. */
  const write = (text: string) => {
    writeOn(editor)
    editor.tf.insertText(text)
  }
  const takeText = ({ currentTarget: field }: SyntheticEvent<HTMLInputElement>) => {
    const { value } = field
    field.value = ''
    if (value) write(value)
  }
  const handleKeyDown = (event: KeyboardEvent) => {
    const { key, shiftKey, ctrlKey, metaKey, altKey } = event
    const isCommand = ctrlKey || metaKey
    const consume = () => {
      event.preventDefault()
      // Escape would close the dialog around the editor too.
      event.stopPropagation()
    }
    if (isCommand && !altKey && key.toLowerCase() === 'z') {
      consume()
      if (shiftKey) editor.redo()
      else editor.undo()
      // Copies that it has removed can take no keys.
      if (selectedBlocks(editor).length === 0) writeOn(editor)
    } else if (isCommand && !altKey && key.toLowerCase() === 'a') {
      consume()
      writeOn(editor)
      selectAll(editor)
    } else if (isCommand && !altKey && key.toLowerCase() === 'j') {
      if (askAi(editor)) consume()
    } else if (isCommand || altKey) {
      return
    } else if (key === 'Escape' || key === 'Enter') {
      consume()
      writeOn(editor)
      if (key === 'Enter') moveCaretBehindVoid(editor)
    } else if (key === 'Backspace' || key === 'Delete') {
      consume()
      removeSelectedBlocks(editor)
    } else if (key === 'Tab') {
      consume()
      indentSelectedBlocks(editor, shiftKey ? -1 : 1)
    } else if (key === 'ArrowDown' || key === 'ArrowUp') {
      consume()
      moveBlockSelection(editor, key === 'ArrowDown' ? 1 : -1, shiftKey)
    } else if (key.length === 1) {
      consume()
      write(key)
    }
  }
  return (
    <input
      ref={(field) => {
        if (field) setSelectionField(editor, field)
      }}
      // Not read-only, or input methods and dead keys would write nothing. All other keys are handled.
      inputMode="none"
      tabIndex={-1}
      className="block-selection"
      aria-hidden={!hasSelection || undefined}
      aria-label={t('selected-blocks', { count: ids.size })}
      onCopy={copy}
      onCut={(event) => {
        copy(event)
        removeSelectedBlocks(editor)
      }}
      onPaste={(event) => {
        event.preventDefault()
        editor.tf.insertData(event.clipboardData)
      }}
      onKeyDown={handleKeyDown}
      // Signs typed with Alt, such as "@" on a German keyboard, and emoji of the system.
      onInput={(event) => !event.nativeEvent.isComposing && takeText(event)}
      onCompositionEnd={takeText}
    />
  )
}
