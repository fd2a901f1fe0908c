import { AlignKit } from './kits/AlignKit.ts'
import { AppBlockKit } from './kits/AppBlockKit.ts'
import { AutoformatKit } from './kits/AutoformatKit.ts'
import { BasicBlocksKit } from './kits/BasicBlocksKit.ts'
import { BasicMarksKit } from './kits/BasicMarksKit.ts'
import { CalloutKit } from './kits/CalloutKit.ts'
import { CodeBlockKit } from './kits/CodeBlockKit.ts'
import { ColumnKit } from './kits/ColumnKit.ts'
import { CopyKit } from './kits/CopyKit.ts'
import { DateKit } from './kits/DateKit.ts'
import { DocxKit } from './kits/DocxKit.ts'
import { EmojiKit } from './kits/EmojiKit.ts'
import { ExitBreakKit } from './kits/ExitBreakKit.ts'
import { FontKit } from './kits/FontKit.ts'
import { FootnoteKit } from './kits/FootnoteKit.ts'
import { HashtagKit } from './kits/HashtagKit.ts'
import { HtmlSourceKit } from './kits/HtmlSourceKit.ts'
import { LineHeightKit } from './kits/LineHeightKit.ts'
import { LinkKit } from './kits/LinkKit.ts'
import { ListKit } from './kits/ListKit.ts'
import { LongNoteKit } from './kits/LongNoteKit.ts'
import { MathKit } from './kits/MathKit.ts'
import { MediaKit } from './kits/MediaKit.ts'
import { SelectedVoidsKit } from './kits/SelectedVoidsKit.ts'
import { StoredKit } from './kits/StoredKit.ts'
import { TableKit } from './kits/TableKit.ts'
import { TocKit } from './kits/TocKit.ts'
import { ToggleKit } from './kits/ToggleKit.ts'
import { TrailingBlockKit } from './kits/TrailingBlockKit.ts'
import { MarkdownKit } from './markdown/MarkdownKit.ts'

/** Everything that an editor can do. Rules that wait for the same key are tried in this order. */
export const EditorKit = [
  ...MarkdownKit,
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
  ...DateKit,
  ...LinkKit,
  ...HashtagKit,
  ...BasicMarksKit,
  ...FontKit,
  ...ListKit,
  ...AlignKit,
  ...LineHeightKit,
  ...TrailingBlockKit,
  ...AutoformatKit,
  ...EmojiKit,
  ...ExitBreakKit,
  ...DocxKit,
  ...StoredKit,
  ...HtmlSourceKit,
  ...SelectedVoidsKit,
  ...LongNoteKit,
  ...CopyKit,
]
