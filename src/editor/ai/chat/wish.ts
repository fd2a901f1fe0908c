import type { SlateEditor } from 'platejs'
import { fieldDraft } from '../../../stores/unsent/messageDrafts.ts'
import { DiscussionPlugin } from '../../marks/comments/discussionPlugins.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'

/** What is typed behind a space may go into the note, where a request that waits for the menu does not belong. */
function draftOf(editor: SlateEditor) {
  const name = editor.getOption(AiChatPlugin, 'line') ? 'line' : 'wish'
  return fieldDraft(`${name} ${editor.getOption(DiscussionPlugin, 'noteId')}`)
}

/** What people have asked the AI menu of a note in their own words. It stays on the device until the menu closes. Observable. */
export const wishOf = (editor: SlateEditor): string => draftOf(editor).read().content

export const changeWish = (editor: SlateEditor, content: string) => draftOf(editor).change({ content })

/** What was typed behind a space, and may have been meant for the note. */
export const wordsForNote = (editor: SlateEditor): string =>
  editor.getOption(AiChatPlugin, 'line') && wishOf(editor) ? ` ${wishOf(editor)}` : ''
