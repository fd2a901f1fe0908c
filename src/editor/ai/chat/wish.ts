import type { SlateEditor } from 'platejs'
import { fieldDraft } from '../../../stores/unsent/messageDrafts.ts'
import { DiscussionPlugin } from '../../marks/comments/discussionPlugins.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'

/** What is typed behind a space may go into the note, where a request that waits for the menu does not belong. */
const draftOf = (editor: SlateEditor, name = editor.getOption(AiChatPlugin, 'line') ? 'line' : 'wish') =>
  fieldDraft(`${name} ${editor.getOption(DiscussionPlugin, 'noteId')}`)

/** What people have asked the AI menu of a note in their own words. It stays on the device until the menu closes. Observable. */
export const wishOf = (editor: SlateEditor): string => draftOf(editor).read().content

export const changeWish = (editor: SlateEditor, content: string) => draftOf(editor).change({ content })

/** What was typed behind a space, and may have been meant for the note. */
export const wordsForNote = (editor: SlateEditor): string =>
  editor.getOption(AiChatPlugin, 'line') && wishOf(editor) ? ` ${wishOf(editor)}` : ''

/** Takes what was typed behind a space before the page ended with its menu open: no other menu shows it. */
export function takeLeftWords(editor: SlateEditor): string {
  const draft = draftOf(editor, 'line')
  const { content } = draft.read()
  if (content) draft.change({ content: '' })
  return content
}
