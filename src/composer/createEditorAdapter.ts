import { type Descendant, PointApi } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import type { ComposerFile } from '../attachments/ComposerFile.ts'
import { knownMedia, withoutForeignMedia } from '../editor/ai/answer/withoutForeignMedia.ts'
import { settleAi } from '../editor/ai/chat/focusDecision.ts'
import type { Drawing, EditorBlock, Media, Mention } from '../editor/document/document.ts'
import { normalizeBlocks } from '../editor/document/normalizeBlocks.ts'
import { markAsAdded } from '../editor/document/trailingLine.ts'
import { insertTag } from '../editor/kinds/tags/tagSuggestions.ts'
import { defaultWidth } from '../editor/markdown/normalizeEditorValue.ts'
import { parseNote } from '../editor/markdown/parseNote.ts'
import { decideSuggestions, withoutSuggestions } from '../editor/marks/suggestions/recordSuggestions.ts'
import { moveCaretBehindVoid } from '../editor/surface/caret/moveCaretBehindVoid.ts'
import { scrollToCaret } from '../editor/surface/caret/scrollToCaret.ts'
import { parseWholeNote } from '../editor/surface/longNotes/UnparsedText.ts'
import { focusNow, renderNow, returnFocus } from '../editor/surface/renderNow.tsx'
import { insertBlocks } from '../editor/writing/blocks/insertBlocks.ts'
import { closeInput } from '../editor/writing/combobox/inputElement.ts'
import { takeFailedUploads } from '../editor/writing/media/mediaUploads.ts'
import { textBeforeCaret } from '../editor/writing/rules/textBeforeCaret.ts'
import { editorMarkdown } from '../editor/writing/saving/editorMarkdown.ts'
import { parseSuggested, suggestedDocument } from '../editor/writing/saving/suggestedDocument.ts'
import { dollarFormulas } from '../markdown/math/dollarFormulas.ts'
import { escapeHiddenTags } from '../markdown/text/escapeHiddenTags.ts'
import { HASHTAG_PATTERN } from '../markdown/text/splitHashtags.ts'
import type { DraftText } from '../stores/unsent/noteDrafts.ts'
import { hasVisibleText } from './hasVisibleText.ts'

/** The commands of a composer to its editor. */
export interface EditorAdapter {
  /** Returns Markdown. */
  getValue: () => string
  /** Returns the document, if it has open suggestions. */
  getSuggested: () => string | undefined
  acceptSuggestions: () => void
  setValue: (markdown: string) => void
  /** Gives tags another path. The rest of the text stays, with pictures that are being uploaded. */
  renameTags: (rename: (path: string) => string) => void
  /** Inserts text at the caret. With `isTag`, a single hashtag becomes a tag. */
  insertValue: (text: string, isTag?: boolean) => void
  /** Inserts an answer in Markdown at the caret, apart from the words there. All but a single paragraph gets lines of its own. */
  insertAnswer: (markdown: string) => void
  /** Inserts another text before this one, and keeps the caret where it is. */
  prependValue: (text: DraftText) => void
  /** Inserts lines of text behind the block with the caret, or the last one. The caret stays: somebody may be writing. */
  insertParagraphs: (text: string) => void
  /** Embeds uploaded files at the caret, images with a width in pixels. */
  insertFiles: (files: readonly ComposerFile[], width?: number) => void
  /** Returns a function that embeds files where the caret is now, once they are uploaded. People may write on meanwhile. */
  keepPlace: () => (files: readonly ComposerFile[]) => void
  /** Puts a drawing that was cut off back into its place. Returns false if that is gone. */
  returnDrawing: (file: ComposerFile) => boolean
  /** Whether files are missing in the text because their upload failed. Returns true only once for each failure. */
  takeFailedUploads: () => boolean
  /** Returns the key of a message if the AI keeps the note from being sent. What is to be decided has the focus then. */
  settleAi: () => string | undefined
  /** Resolves once somebody writes, pastes or drops something in the text. */
  nextInput: (signal: AbortSignal) => Promise<undefined>
  /** After a wait. People who write in another field by then stay there. */
  returnFocus: () => void
  /** The caret stays where it was, or goes behind the last letter. */
  focus: (edge?: 'end') => void
}

export function createEditorAdapter(editor: PlateEditor, content: string): EditorAdapter {
  let last = content
  const parse = (markdown: string): EditorBlock[] => normalizeBlocks(parseNote(markdown))

  const adapter: EditorAdapter = {
    getValue() {
      last = editorMarkdown(editor, last)
      return last
    },

    getSuggested: () => suggestedDocument(editor),

    acceptSuggestions: () => decideSuggestions(editor, () => 'accept'),

    takeFailedUploads: () => takeFailedUploads(editor),

    settleAi: () => settleAi(editor),

    setValue(markdown) {
      last = markdown
      closeInput(editor)
      // Otherwise a note that was sent would stay, as words that somebody suggests to delete.
      withoutSuggestions(editor, () => replaceBlocks(editor, parse(markdown)))
      // Undo must not restore a note that was sent: it would be sent again.
      if (!markdown) editor.history = { undos: [], redos: [] }
    },

    renameTags(rename) {
      parseWholeNote(editor)
      const tags = [...editor.api.nodes<Mention>({ at: [], voids: true, match: { type: 'mention' } })]
      withoutSuggestions(editor, () => {
        for (const [{ value }, at] of tags) {
          const path = rename(value)
          if (path !== value) editor.tf.setNodes<Mention>({ key: path, value: path }, { at })
        }
      })
    },

    insertValue(text, isTag = false) {
      closeInput(editor)
      const image = imageOf(text)
      if (image) return insertBlocks(editor, [image])
      const plainText = withPlainSpaces(text)
      const tag = isTag ? tagOf(plainText) : undefined
      if (!editor.selection) editor.tf.select(editor.api.end([]))
      if (tag) {
        insertTag(editor, { key: tag, text: tag })
        editor.tf.insertText(' ')
      } else editor.tf.insertText(plainText)
    },

    insertAnswer(markdown) {
      const answer = parseNote(escapeHiddenTags(dollarFormulas(markdown)))
      const blocks = normalizeBlocks(withoutForeignMedia(answer, () => knownMedia(editor)))
      const [paragraph, another] = blocks
      if (paragraph?.type === 'p' && !paragraph.listStyleType && !another) {
        setApart(editor)
        editor.tf.insertNodes(paragraph.children, { select: true })
        return
      }
      const [, line] = editor.api.block() ?? []
      // At the caret, they would cut its sentence in two.
      if (line) editor.tf.select(editor.api.end(line))
      insertBlocks(editor, blocks)
      const [, next] = editor.api.block() ?? []
      // What is written next goes on behind the answer, and not before the words that follow.
      if (next && !editor.api.isEmpty(next)) editor.tf.move({ reverse: true })
    },

    insertParagraphs(text) {
      const lines = text.split('\n').filter((line) => line.trim())
      const blocks = normalizeBlocks(lines.map((line) => ({ type: 'p', children: [{ text: line.trim() }] })))
      const index = editor.selection?.focus.path[0] ?? editor.children.length - 1
      const line = editor.children[index]
      const isEmpty = line?.type === 'p' && editor.api.isEmpty([index])
      // It stays behind them for what is written next, but is not saved without text.
      if (isEmpty) markAsAdded(line)
      editor.tf.withNewBatch(() => editor.tf.insertNodes(blocks, { at: [isEmpty ? index : index + 1] }))
    },

    prependValue({ content, suggested }) {
      if (!hasVisibleText(content) && !suggested) return
      const blocks = parseSuggested(suggested) ?? parse(content)
      closeInput(editor)
      withoutSuggestions(editor, () => {
        // A picture that is being uploaded has its place here, but no Markdown yet.
        if (!editor.children.every((block) => editor.api.isEmpty(block))) {
          editor.tf.insertNodes(blocks, { at: [0] })
          renderNow(editor)
          return
        }
        last = content
        replaceBlocks(editor, blocks)
      })
      // Undo would remove text that is stored nowhere else.
      editor.history = { undos: [], redos: [] }
    },

    insertFiles(files, width) {
      if (files.length === 0) return
      closeInput(editor)
      insertBlocks(
        editor,
        files.map((file) => mediaOf(file, width)),
      )
      returnFocus(editor)
      keepCaretInSight(editor)
    },

    keepPlace() {
      // Before what is written at it.
      const place = editor.selection && editor.api.pointRef(editor.selection.focus, { affinity: 'backward' })
      return (files) => {
        const point = place?.unref()
        const { selection } = editor
        if (!point || !selection || PointApi.equals(point, selection.focus)) return adapter.insertFiles(files)
        const caret = editor.api.rangeRef(selection)
        editor.tf.select(point)
        insertBlocks(
          editor,
          files.map((file) => mediaOf(file)),
        )
        const range = caret.unref()
        if (range) editor.tf.select(range)
        returnFocus(editor)
      }
    },

    returnDrawing({ replaces, uploadPromise }) {
      const match = ({ type, src = '' }: Descendant) => type === 'excalidraw' && src === replaces
      const [drawing] = editor.api.nodes({ at: [], voids: true, match })
      if (drawing) editor.tf.setNodes<Drawing>({ src: uploadPromise.value ?? '' }, { at: drawing[1] })
      return drawing !== undefined
    },

    nextInput: (signal) =>
      new Promise((resolve) => {
        const text = editor.api.toDOMNode(editor)
        const listener = ({ target }: Event) => {
          if (target instanceof Node && text?.contains(target)) resolve(undefined)
        }
        // What is pasted or dropped is mostly taken before the event reaches the text.
        for (const type of ['beforeinput', 'paste', 'drop'])
          document.addEventListener(type, listener, { capture: true, signal })
      }),

    returnFocus: () => returnFocus(editor),

    focus(edge) {
      if (edge) editor.tf.select(editor.api.end([]))
      focusNow(editor)
    },
  }
  return adapter
}

/** Keeps what is inserted next apart from the words at the caret: on a new line at the end of one, else by a space. */
function setApart(editor: PlateEditor) {
  moveCaretBehindVoid(editor)
  const before = textBeforeCaret(editor)
  if (editor.api.isAt({ end: true })) {
    if (before) editor.tf.insertBreak()
    return
  }
  editor.tf.insertText(' ')
  // A double click on Windows also selects the space behind a word.
  if (/(^|\s)$/.test(before)) editor.tf.move({ reverse: true })
}

/** Pictures have no height before they have loaded, and push the caret below the window then. */
function keepCaretInSight(editor: PlateEditor) {
  const look = new AbortController()
  const signal = AbortSignal.any([AbortSignal.timeout(3000), look.signal])
  editor.api.toDOMNode(editor)?.addEventListener('load', scrollToCaret, { capture: true, signal })
  // From then on, people look elsewhere.
  for (const input of ['wheel', 'touchmove', 'pointerdown'])
    document.addEventListener(input, () => look.abort(), { capture: true, passive: true, signal })
}

/** Replaces the document. Without `deselect`, the framework would look for a new selection after each removal. */
function replaceBlocks(editor: PlateEditor, blocks: Descendant[]) {
  const { tf } = editor
  // The focus may also be in a form field inside the text, which is removed with it.
  const hadFocus = editor.api.toDOMNode(editor)?.contains(document.activeElement)
  tf.withoutNormalizing(() => {
    tf.deselect()
    for (const [index, node] of [...editor.children.entries()].reverse()) {
      tf.apply({ type: 'remove_node', path: [index], node })
    }
    tf.insertNodes(blocks, { at: [0] })
  })
  if (!hadFocus) return renderNow(editor)
  tf.select(editor.api.end([]))
  focusNow(editor)
}

/** The path of a tag, if the text is exactly one. */
function tagOf(text: string): string | undefined {
  const [tag, another] = text.trimEnd().matchAll(HASHTAG_PATTERN)
  return tag && !another && tag[0] === text.trimEnd() ? tag[1] : undefined
}

const withPlainSpaces = (text: string) => text.replace(/&nbsp;|&#160;|&#xA0;|\u00A0/gi, ' ')

function mediaOf({ name, type, uploadPromise }: ComposerFile, width?: number): Media {
  const [kind] = type.split('/')
  // A path: with a full address, the file would be lost if the service moved to another name.
  const media = { url: uploadPromise.value ?? '', isUpload: true, children: [{ text: '' }] }
  if (kind === 'image') return { ...media, type: 'img', width: width ?? defaultWidth }
  if (kind === 'video') return { ...media, type: kind, width: defaultWidth }
  return kind === 'audio' ? { ...media, type: kind } : { ...media, type: 'file', name }
}

/** The image block, if the text is exactly one image in Markdown. */
function imageOf(text: string): EditorBlock | undefined {
  const [image, ...others] = text.startsWith('![') ? parseNote(text) : []
  return image?.type === 'img' && others.length === 0 ? image : undefined
}
