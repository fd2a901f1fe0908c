import { observer } from 'mobx-react-lite'
import type { ComponentProps } from 'react'
import { isReadByOthers } from '../../contracts/notes/isReadByOthers.ts'
import { type LegacyNote, NoteType } from '../../contracts/notes/legacyNote.ts'
import type { UserConfig } from '../../contracts/settings/userConfig.ts'
import { serializeHtmlTag } from '../../editor/markdown/htmlTag.ts'
import { mediaTypeOf } from '../../editor/writing/media/mediaLimits.ts'
import { CopyButton } from '../../markdown/CopyButton.tsx'
import { htmlForPrograms, noteFormat } from '../../markdown/htmlForPrograms.ts'
import { stripLineEnds } from '../../markdown/text/normalizeMarkdown.ts'
import { readableText } from '../../markdown/text/readableText.ts'
import { UserAvatar } from '../../people/UserAvatar.tsx'
import { useTranslation } from '../../texts/useTranslation.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { classes } from '../../ui/controls/classes.ts'
import { TimeText } from '../../ui/controls/TimeText.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { changeWithMessage } from '../commands/changeNotes.ts'
import { toggleArchived } from '../commands/noteEdits.ts'
import { ShowEditTimeModel } from '../dialogs/ShowEditTimeModel.tsx'
import { openNoteHistory } from '../history/openNoteHistory.tsx'
import { LeftCickMenu } from '../menu/LeftCickMenu.tsx'
import { selectNote } from '../menu/noteMenu.ts'
import { passFocusOn } from '../menu/passFocusOn.ts'
import { isAttachmentReferenced } from '../noteText/noteImages.ts'
import { cardTime } from '../view/cardTime.ts'
import { CardMark } from './CardMark.tsx'
import type { CardNote } from './cardNote.ts'
import { PostComments } from './PostComments.tsx'
import { currentText } from './unsavedTexts.ts'

export type CardAccount = NonNullable<ComponentProps<typeof UserAvatar>['account']>

interface NoteCardHeaderProps {
  quenzoItem: CardNote
  config: UserConfig | null
  isShareMode: boolean
  /** Who wrote somebody else's note. */
  account?: CardAccount
  isExpanded: boolean
}

/** The time of a note, its status icons and its menu. */
export function NoteCardHeader({
  quenzoItem,
  config,
  isShareMode,
  account,
  isExpanded,
}: NoteCardHeaderProps) {
  const { t } = useTranslation()
  const { publishedAt, isTop, isOffline = false, isOnItsWay, type, postCommentCount = 0 } = quenzoItem
  const size = isExpanded ? 20 : 16
  return (
    <header className="note-card-header" data-expanded={isExpanded || undefined}>
      {isReadByOthers(quenzoItem) && !isShareMode && !quenzoItem.isRecycle && (
        // A draft that only some have a link to must not look published.
        <CardMark
          icon={publishedAt ? 'home' : 'eye'}
          size={size}
          label={t(publishedAt ? 'published-to-profile' : 'shared')}
        />
      )}
      {publishedAt && !isShareMode && postCommentCount > 0 && <PostComments note={quenzoItem} />}
      {isShareMode && account && <UserAvatar account={account} />}
      {type === NoteType.TODO && !isShareMode && <TodoToggle note={quenzoItem} size={size} />}
      <NoteTime note={quenzoItem} config={config} isReadOnly={isShareMode || isOffline} />
      <span className="note-card-tools">
        <CopyNoteButton note={quenzoItem} />
        {isShareMode && quenzoItem.accountId && <FeedLink note={quenzoItem} />}
        {!isShareMode && quenzoItem._count.histories > 0 && <NoteHistoryButton noteId={quenzoItem.id} />}
        {isTop && <CardMark icon="pin" size={size} label={t('pinned')} className="note-card-pin" />}
        {!isShareMode && quenzoItem.isRecycle && <RestoreButton note={quenzoItem} />}
        {!isShareMode && !isOnItsWay && <LeftCickMenu onTrigger={() => selectNote(quenzoItem)} />}
      </span>
    </header>
  )
}

/** Copies the text of a note, followed by the URLs of its attachments. */
function CopyNoteButton({ note }: { note: LegacyNote }) {
  const { attachments } = note
  const addresses = attachments.map(({ path }) => apiUrl(path)).join('\n')
  const markdown = () => `${stripLineEnds(currentText(note))}\n${addresses}`
  const forms = () => ({
    // The card has rendered its text already, and does not do so again for the same one.
    'text/html': htmlForPrograms(currentText(note)) + (addresses && htmlForPrograms(addresses)),
    [noteFormat]: withFiles(stripLineEnds(currentText(note)), attachments),
  })
  return <CopyButton content={() => readableText(markdown())} forms={forms} size="1.125rem" />
}

/** A text for another note, which has the files below this one in its own text: each is attached to one note only. */
function withFiles(text: string, attachments: LegacyNote['attachments']): string {
  const listed = attachments.filter((file) => !isAttachmentReferenced(text, file))
  const tags = listed.map((file) => {
    const type = mediaTypeOf(file)
    return serializeHtmlTag(type, { src: file.path, [type === 'img' ? 'alt' : 'name']: file.name }, ' /')
  })
  return [text, ...tags].join('\n\n')
}

/** Leads to what else its writer has published, for programs that follow it. Visible while the pointer is over the card. */
const FeedLink = ({ note: { accountId, originURL = '' } }: { note: LegacyNote }) => (
  <a
    className="icon-button card-history-icon"
    href={`${originURL}/api/rss/${accountId}/atom?row=20`}
    target="_blank"
    rel="noopener noreferrer"
    aria-label="RSS"
    data-tooltip="RSS"
  >
    <IconlyFlatIcon name="share" width={16} />
  </a>
)

/** Shows the note's earlier versions. Visible while the pointer is over the card. */
function NoteHistoryButton({ noteId }: { noteId: string }) {
  const { t } = useTranslation()
  const label = t('view-history-versions')
  return (
    <button
      type="button"
      className="icon-button card-history-icon"
      aria-label={label}
      data-tooltip={label}
      onClick={(event) => {
        event.stopPropagation()
        openNoteHistory(noteId)
      }}
    >
      <IconlyFlatIcon name="clock" width="1.125rem" />
    </button>
  )
}

/** What people come to the recycle bin for. */
function RestoreButton({ note }: { note: LegacyNote }) {
  const { t } = useTranslation()
  return (
    <Button
      size="sm"
      onClick={(event) => {
        event.stopPropagation()
        passFocusOn(event.currentTarget)
        void toggleArchived([note], changeWithMessage)
      }}
    >
      {t('recovery')}
    </Button>
  )
}

interface TodoToggleProps {
  note: LegacyNote
  /** Of the icon, in pixels. */
  size: number
}

/** Completes a to-do, or restores a completed one. */
function TodoToggle({ note, size }: TodoToggleProps) {
  const { t } = useTranslation()
  const { isArchived } = note
  const label = t(isArchived ? 'recovery' : 'complete')
  return (
    <button
      type="button"
      className={classes('icon-button', isArchived ? 'text-info' : 'text-success')}
      aria-label={label}
      data-tooltip={label}
      onClick={(event) => {
        event.stopPropagation()
        void toggleArchived([note], changeWithMessage)
      }}
    >
      <IconlyFlatIcon name={isArchived ? 'refresh' : 'circle'} width={size} />
    </button>
  )
}

interface NoteTimeProps {
  note: LegacyNote
  config: UserConfig | null
  isReadOnly: boolean
}

/** A click edits it. */
const NoteTime = observer(function NoteTime({ note, config, isReadOnly }: NoteTimeProps) {
  const { t } = useTranslation()
  const shown = <TimeText time={cardTime(note, config)} timeFormat={config?.timeFormat ?? ''} />
  if (isReadOnly) return shown
  return (
    <button
      type="button"
      className="note-time"
      aria-description={t('edit-time')}
      data-tooltip={t('edit-time')}
      onClick={(event) => {
        event.stopPropagation()
        ShowEditTimeModel(false, note)
      }}
    >
      {shown}
    </button>
  )
})
