import { NodeApi, RangeApi, type SlateEditor } from 'platejs'
import type { EditorAiContext } from '../../../contracts/ai/editorCommand.ts'
import { selectedBlocks } from '../../surface/blockSelection.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'

/** What a command works on, in plain text. The whole note must have been parsed. */
export function getEditorAiContext(editor: SlateEditor, locale?: string): EditorAiContext {
  const range = editor.getOption(AiChatPlugin, 'chatSelection') ?? editor.selection
  const text = range && RangeApi.isExpanded(range) ? editor.api.string(range).trim() : ''
  const blocks = text ? [] : selectedBlocks(editor).map(([block]) => block)
  const [block] = blocks.length > 0 ? blocks : ((range && editor.api.block({ at: range })) ?? [])
  const selectedText =
    text ||
    blocks
      .map((node) => NodeApi.string(node))
      .filter(Boolean)
      .join('\n')
      .trim()
  return {
    ...(typeof block?.id === 'string' && { blockId: block.id }),
    documentText: editor.children.map((node) => NodeApi.string(node)).join('\n'),
    hasSelection: selectedText !== '',
    ...(locale && { preferredLocale: locale }),
    selectedText,
  }
}
