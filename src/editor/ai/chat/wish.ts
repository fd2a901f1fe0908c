import type { SlateEditor } from 'platejs'
import { fieldDraft } from '../../../stores/unsent/messageDrafts.ts'
import { DiscussionPlugin } from '../../marks/comments/discussionPlugins.ts'
import { AiChatPlugin } from './AiChatPlugin.ts'

const draftOf = (editor: SlateEditor) => fieldDraft(`wish ${editor.getOption(DiscussionPlugin, 'noteId')}`)

/** What people have asked the AI menu of a note in their own words. It stays on the device until the menu closes. Observable. */
export const wishOf = (editor: SlateEditor): string => draftOf(editor).read().content

export const changeWish = (editor: SlateEditor, content: string) => draftOf(editor).change({ content })

/** What may have been meant for the note: people also begin paragraphs with a space, which opens the menu. */
export const wordsForNote = (editor: SlateEditor): string =>
  editor.getOption(AiChatPlugin, 'isOpenedBySpace') && wishOf(editor) ? ` ${wishOf(editor)}` : ''
