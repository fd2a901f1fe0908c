import type { SlateEditor } from 'platejs'
import { createPlatePlugin } from 'platejs/react'
import type { Discussion, DiscussionPersistence, DiscussionUser } from './Discussion.ts'

interface DiscussionOptions {
  /** The author of new comments. */
  currentUserId: string
  /** The threads of the note. */
  discussions: Discussion[]
  users: Record<string, DiscussionUser>
  persistence: Partial<DiscussionPersistence>
  /** Whether the note is stored, so that comments on it can be. */
  canPersist: boolean
  /** The note, for words that wait to be sent. */
  noteId: string
}

const noDiscussions: DiscussionOptions = {
  currentUserId: '',
  discussions: [],
  users: {},
  persistence: {},
  canPersist: false,
  noteId: '',
}

export const DiscussionPlugin = createPlatePlugin({ key: 'discussion', options: noDiscussions })

interface CommentOptions {
  /** The thread whose card is open, or "comment_draft" while a new one is being written. */
  activeId: string | null
  /** The thread under the pointer. */
  hoverId: string | null
  /** The top-level block in which the draft was begun. */
  commentingBlock: [number] | null
}

const noComment: CommentOptions = { activeId: null, hoverId: null, commentingBlock: null }

export const CommentPlugin = createPlatePlugin({ key: 'comment', options: noComment })

/** Applies a change to the threads as they are now: others may have been added while the service answered. */
export function updateDiscussions(editor: SlateEditor, update: (discussions: Discussion[]) => Discussion[]) {
  editor.setOption(DiscussionPlugin, 'discussions', update(editor.getOption(DiscussionPlugin, 'discussions')))
}
