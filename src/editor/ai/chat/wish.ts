import type { SlateEditor } from 'platejs'
import { changeMessageDraft, messageDraft } from '../../../stores/unsent/messageDrafts.ts'
import { DiscussionPlugin } from '../../marks/comments/discussionPlugins.ts'

const fieldOf = (editor: SlateEditor) => `wish ${editor.getOption(DiscussionPlugin, 'noteId')}`

/** What people have asked the AI menu of a note in their own words. It stays on the device until the menu closes. Observable. */
export const wishOf = (editor: SlateEditor): string => messageDraft(fieldOf(editor)).content

export const changeWish = (editor: SlateEditor, content: string) =>
  changeMessageDraft(fieldOf(editor), { content })
