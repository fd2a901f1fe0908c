import { AIKit } from './ai/AIKit.tsx'
import { CalloutKit } from './kinds/callout/CalloutKit.ts'
import { BorderKit } from './kits/BorderKit.ts'
import { BlockSelectionKit, DndKit } from './kits/blockToolKits.tsx'
import { CodeBlockKit } from './kits/CodeBlockKit.ts'
import {
  AppBlockKit,
  ColumnKit,
  DateKit,
  DrawingKit,
  LinkKit,
  MathKit,
  MediaKit,
  TableKit,
  TocKit,
} from './kits/elementKits.ts'
import { HtmlSourceKit } from './kits/HtmlSourceKit.ts'
import { SelectedVoidsKit } from './kits/SelectedVoidsKit.ts'
import { StoredKit } from './kits/StoredKit.ts'
import { ToggleKit } from './kits/ToggleKit.ts'
import { AlignKit, BasicBlocksKit, LineHeightKit, ListKit } from './kits/textBlockKits.ts'
import {
  BlockPlaceholderKit,
  FixedToolbarKit,
  FloatingToolbarKit,
  MediaToolsKit,
} from './kits/toolbarKits.tsx'
import {
  AutoformatKit,
  CompositionKit,
  EmojiKit,
  ExitBreakKit,
  FootnoteKit,
  HashtagKit,
  SlashKit,
  TrailingBlockKit,
  UndoStepKit,
} from './kits/typingKits.ts'
import { MarkdownKit } from './markdown/MarkdownKit.ts'
import { SuggestionKit } from './marks/suggestions/SuggestionKit.ts'
import { CommentKit, DiscussionKit } from './review/discussionKits.tsx'
import { LongNoteKit } from './surface/longNotes/LongNoteKit.tsx'
import { CopyKit, DocxKit } from './writing/clipboard/clipboardKits.ts'
import { BasicMarksKit, FontKit } from './writing/markKits.ts'

/** All plugins of the editor. Input rules for the same key are tried in this order. */
export const EditorKit = [
  ...MarkdownKit,
  ...AIKit,
  ...FootnoteKit,
  ...AppBlockKit,
  ...BasicBlocksKit,
  ...CodeBlockKit,
  ...TableKit,
  ...ToggleKit,
  ...TocKit,
  ...MediaKit,
  ...CalloutKit,
  ...ColumnKit,
  ...MathKit,
  ...DrawingKit,
  ...DateKit,
  ...LinkKit,
  ...HashtagKit,
  ...SlashKit,
  ...BasicMarksKit,
  ...FontKit,
  ...ListKit,
  ...AlignKit,
  ...LineHeightKit,
  ...DiscussionKit,
  ...CommentKit,
  ...SuggestionKit,
  ...TrailingBlockKit,
  ...AutoformatKit,
  ...UndoStepKit,
  ...CompositionKit,
  ...EmojiKit,
  ...ExitBreakKit,
  ...DocxKit,
  ...BlockPlaceholderKit,
  ...FixedToolbarKit,
  ...FloatingToolbarKit,
  ...MediaToolsKit,
  ...BlockSelectionKit,
  ...DndKit,
  ...StoredKit,
  ...BorderKit,
  ...HtmlSourceKit,
  ...SelectedVoidsKit,
  ...LongNoteKit,
  ...CopyKit,
]
