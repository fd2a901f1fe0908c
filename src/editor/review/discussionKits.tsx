import './discussions.css'
import { type Descendant, NodeApi, type PointRef, type SlateEditor, TextApi, type TText } from 'platejs'
import { createPlatePlugin } from 'platejs/react'
import type { KeyboardEvent, ReactNode } from 'react'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { onDemand } from '../../ui/onDemand.tsx'
import { draftKey, isCommentKey, threadsOf } from '../marks/comments/commentMarks.ts'
import { CommentPlugin, DiscussionPlugin } from '../marks/comments/discussionPlugins.ts'
import { withoutComments } from '../marks/comments/withoutComments.ts'
import { SuggestionPlugin } from '../marks/suggestions/SuggestionPlugin.ts'
import { isRemovedInline, isSuggestionKey } from '../marks/suggestions/suggestionData.ts'
import { syncSelection } from '../surface/caret/syncSelection.ts'
import { renderNow } from '../surface/renderNow.tsx'
import { isAnchored, keepComments, setDraft } from '../writing/commenting/threadOperations.ts'
import { addLetter, newCommentForm } from './waitingWords.ts'

/** Whether the cards could not be loaded at first. Letters held for a form that may never open would be lost. */
let haveCardsFailed = false

/** Loads after the text is painted. */
const BlockDiscussion = onDemand(async () => {
  const code = import('./BlockDiscussion.tsx')
  code.catch(() => {
    haveCardsFailed = true
  })
  return (await code).BlockDiscussion
})

export const DiscussionKit = [
  DiscussionPlugin.configure({ render: { afterEditable: () => <BlockDiscussion /> } }),
]

interface LeafProps {
  leaf: TText
  children: ReactNode
}

/** Commented words. */
function CommentLeaf({ leaf, children }: LeafProps) {
  const threads = threadsOf(leaf)
  return (
    <span
      className="comment-leaf"
      data-comments={threads.join(' ')}
      data-draft={'comment_draft' in leaf || undefined}
      data-overlapping={threads.length > 1 || undefined}
    >
      {children}
    </span>
  )
}

export const CommentKit = [
  CommentPlugin.configure({
    node: { isLeaf: true, component: CommentLeaf },
    shortcuts: { setDraft: { keys: 'mod+shift+m', handler: ({ editor }) => beginComment(editor) } },
    handlers: {
      onKeyDown: ({ editor, event }) => holdLetter(editor, event),
      // The caret stays where it is.
      onMouseDown: ({ event }) => {
        if (event.target instanceof Element && event.target.closest('.line-break-badge'))
          event.preventDefault()
      },
      onClick: ({ editor, event }) => openClicked(editor, event.target),
      onMouseOver: ({ editor, event }) => {
        const { thread, suggestion } = findMarks(event.target)
        setIfChanged(editor, 'hoverId', thread, suggestion)
      },
      onMouseLeave: ({ editor }) => setIfChanged(editor, 'hoverId', null, null),
    },
  }),
  createPlatePlugin({
    key: 'commentEdges',
    handlers: {
      onCompositionStart: ({ editor }) => beginComposing(editor),
      // By then the framework has inserted the words.
      onCompositionEnd: ({ editor }) => queueMicrotask(() => leaveComposed(editor)),
    },
  }).overrideEditor(({ editor, tf: { insertFragment, insertText, undo, redo } }) => ({
    transforms: {
      undo: () => keepComments(editor, undo),
      redo: () => keepComments(editor, redo),
      insertFragment: (fragment, options) => insertFragment(withOwnComments(editor, fragment), options),
      insertText: (text, options) => {
        if (!options?.at) leaveMarks(editor)
        insertText(text, options)
      },
    },
  })),
]

/** The words of a new note are stored nowhere yet, and a comment on them could not be sent. */
function beginComment(editor: SlateEditor) {
  if (editor.getOption(DiscussionPlugin, 'canPersist')) setDraft(editor)
  else RootStore.Get(ToastPlugin).error(translations.t('editor-comment-save-first'))
}

/** What is typed while the form of a new comment opens belongs there, and not into the note. */
function holdLetter(editor: SlateEditor, event: KeyboardEvent) {
  const willOpen = BlockDiscussion.isLoaded() || !haveCardsFailed
  const isOpening = editor.getOption(CommentPlugin, 'activeId') === draftKey && willOpen
  if (!isOpening || event.key.length > 1 || event.ctrlKey || event.metaKey || event.altKey) return
  event.preventDefault()
  addLetter(newCommentForm(editor.getOption(DiscussionPlugin, 'noteId')), event.key)
}

/**
 * Text typed right before or behind commented words is not commented. None is removed already, nor a part of an answer of the
 * AI, with which it would go.
 */
function leaveMarks(editor: SlateEditor) {
  const { anchor } = editor.selection ?? {}
  const text = anchor && editor.api.isCollapsed() && NodeApi.get(editor, anchor.path)
  if (!text || !TextApi.isText(text)) return
  if (isRemovedInline(text) || text.suggestionTransient) removeMarks(editor, isSuggestionKey)
  if (composed.has(editor)) return
  const left = commentsThatEnd(editor)
  if (left.length > 0) removeMarks(editor, (key) => left.includes(key))
}

/** The marks of the comments whose words begin or end at the caret. */
function commentsThatEnd(editor: SlateEditor): string[] {
  const { anchor } = editor.selection ?? {}
  const text = anchor && editor.api.isCollapsed() && NodeApi.get(editor, anchor.path)
  if (!text || !TextApi.isText(text) || !text.comment) return []
  const [index = 0] = anchor.path.slice(-1)
  const isAtStart = anchor.offset === 0
  if (!isAtStart && anchor.offset < text.text.length) return []
  const neighbour = NodeApi.get(editor, [...anchor.path.slice(0, -1), index + (isAtStart ? -1 : 1)])
  return Object.keys(text).filter((key) => isCommentKey(key) && !(neighbour && key in neighbour))
}

/** Where input methods began to write beside commented words, with the marks of those comments. */
const composed = new WeakMap<SlateEditor, { start: PointRef; comments: string[] }>()

/**
 * Input methods write into the text node with the caret, which is that of the commented words. If the letters were
 * inserted into another one meanwhile, they would show twice, and Android would save them twice.
 */
function beginComposing(editor: SlateEditor) {
  syncSelection(editor)
  const comments = commentsThatEnd(editor)
  if (comments.length === 0 || !editor.selection) return
  const start = editor.api.pointRef(editor.selection.anchor, { affinity: 'backward' })
  composed.set(editor, { start, comments })
}

function leaveComposed(editor: SlateEditor) {
  const { start, comments } = composed.get(editor) ?? {}
  composed.delete(editor)
  const [anchor, focus] = [start?.unref(), editor.selection?.focus]
  if (!comments || !anchor || !focus) return
  editor.tf.unsetNodes(comments, { at: { anchor, focus }, match: TextApi.isText, split: true })
  renderNow(editor)
}

/** From the text that is typed next. */
function removeMarks(editor: SlateEditor, isGone: (key: string) => boolean) {
  const marks = Object.entries(editor.api.marks() ?? {})
  // Set also if there are none: at the start of a text they are those of the text before it.
  editor.marks = Object.fromEntries(marks.filter(([key]) => !isGone(key)))
}

/** Opens the card of the words, or closes the one that is open. */
function openClicked(editor: SlateEditor, target: EventTarget) {
  const { thread, suggestion } = findMarks(target)
  setIfChanged(editor, 'activeId', thread, suggestion)
}

function findMarks(target: EventTarget) {
  const element = target instanceof Element ? target : undefined
  const words = element?.closest<HTMLElement>('[data-comments]')
  const thread = (!words?.dataset.draft && words?.dataset.comments?.split(' ').at(-1)) || null
  const suggestion = element?.closest<HTMLElement>('[data-suggestion]')?.dataset.suggestion ?? null
  return { thread, suggestion }
}

function setIfChanged(
  editor: SlateEditor,
  option: 'activeId' | 'hoverId',
  thread: string | null,
  suggestion: string | null,
) {
  if (editor.getOption(CommentPlugin, option) !== thread) editor.setOption(CommentPlugin, option, thread)
  if (editor.getOption(SuggestionPlugin, option) !== suggestion) {
    editor.setOption(SuggestionPlugin, option, suggestion)
  }
}

/** Cut words keep their comments when they are pasted into the same note, but only once. */
function withOwnComments(editor: SlateEditor, fragment: Descendant[]): Descendant[] {
  const ids = editor.getOption(DiscussionPlugin, 'discussions').map(({ id }) => id)
  const moved = new Set(ids.filter((id) => !isAnchored(editor, id)))
  return fragment.map((node) => withoutComments(node, (id) => !moved.has(id)))
}
