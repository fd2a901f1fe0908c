import { type Descendant, PathApi } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import type { ComposerFile } from '../../attachments/ComposerFile.ts'
import { HASHTAG_PATTERN } from '../../markdown/text/hashtags.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import type { EditorBlock, Media } from '../document.ts'
import { editorMarkdown } from '../editorMarkdown.ts'
import { insertTag } from '../elements/tags/insertTag.ts'
import { readNote } from '../markdown/openNote.ts'
import { settleBlocks } from '../opening/settleBlocks.ts'
import { focusNow, showNow } from '../surface/showNow.ts'
import type { EditorAdapter } from './EditorAdapter.ts'
import { hasVisibleText } from './hasVisibleText.ts'

/** Puts blocks in place of all others. One by one, the editor would look for its selection after each. */
function replaceBlocks(editor: PlateEditor, blocks: Descendant[]) {
  const { tf } = editor
  // The focus may also be in a field of the text, which goes with it.
  const hadFocus = editor.api.toDOMNode(editor)?.contains(document.activeElement)
  tf.withoutNormalizing(() => {
    tf.deselect()
    for (const [index, node] of [...editor.children.entries()].reverse()) {
      tf.apply({ type: 'remove_node', path: [index], node })
    }
    tf.insertNodes(blocks, { at: [0] })
  })
  if (!hadFocus) return showNow(editor)
  tf.select(editor.api.end([]))
  focusNow(editor)
}

/** The path of the tag that a text is, if it is exactly one. */
function tagOf(text: string): string | undefined {
  const [tag, another] = text.trimEnd().matchAll(HASHTAG_PATTERN)
  return tag && !another && tag[0] === text.trimEnd() ? tag[1] : undefined
}

const plainBlanks = (text: string) => text.replace(/&nbsp;|&#160;|&#xA0;|\u00A0/gi, ' ')

function mediaOf({ name, type, uploadPromise }: ComposerFile): Media {
  const [kind] = type.split('/')
  const media = { url: apiUrl(uploadPromise.value ?? ''), isUpload: true, children: [{ text: '' }] }
  if (kind === 'image') return { ...media, type: 'img' }
  return kind === 'video' || kind === 'audio' ? { ...media, type: kind } : { ...media, type: 'file', name }
}

/** What a text shows that is one picture in Markdown and nothing else. */
function pictureOf(text: string): EditorBlock | undefined {
  const [picture, ...others] = text.startsWith('![') ? readNote(text) : []
  return picture?.type === 'img' && others.length === 0 ? picture : undefined
}

/** Puts blocks at the caret, and the caret behind them: on a picture, the next letters would go nowhere. */
function insertBlocks(editor: PlateEditor, blocks: EditorBlock[]) {
  const { api, tf } = editor
  if (!editor.selection) tf.select(api.end([]))
  for (const block of blocks) tf.insertNodes(block, { removeEmpty: true, select: true })
  const [, path] = api.block({ highest: true }) ?? []
  if (!path) return
  const next = PathApi.next(path)
  if (!api.node(next)) tf.insertNodes(api.create.block(), { at: next })
  tf.select(api.start(next))
}

export function createEditorAdapter(editor: PlateEditor, content: string): EditorAdapter {
  let last = content
  const read = (markdown: string): EditorBlock[] => settleBlocks(readNote(markdown))

  const adapter: EditorAdapter = {
    getValue() {
      last = editorMarkdown(editor, last)
      return last
    },

    setValue(markdown) {
      last = markdown
      replaceBlocks(editor, read(markdown))
      // What was sent must not come back by undo: it would be sent again.
      if (!markdown) editor.history = { undos: [], redos: [] }
    },

    insertValue(text, isTag = false) {
      const picture = pictureOf(text)
      if (picture) return insertBlocks(editor, [picture])
      const plain = plainBlanks(text)
      const tag = isTag ? tagOf(plain) : undefined
      if (!editor.selection) editor.tf.select(editor.api.end([]))
      if (tag) {
        insertTag(editor, { key: tag, text: tag })
        editor.tf.insertText(' ')
      } else editor.tf.insertText(plain)
    },

    prependValue(markdown) {
      if (!hasVisibleText(markdown)) return
      if (hasVisibleText(adapter.getValue())) {
        editor.tf.insertNodes(read(markdown), { at: [0] })
        showNow(editor)
      } else adapter.setValue(markdown)
      // Undo would take away words that are nowhere else.
      editor.history = { undos: [], redos: [] }
    },

    insertFiles(files) {
      if (files.length === 0) return
      insertBlocks(editor, files.map(mediaOf))
      focusNow(editor)
    },

    focus: () => focusNow(editor),
  }
  return adapter
}
